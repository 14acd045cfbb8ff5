/*
 * Lays the crosswalks of a road piece and links their ends with walkways. UpdateCrosswalk lays the
 * crosswalk of each node and then, if asked, calls ProcessCrosswalkConnections, which clears the
 * earlier corner nodes and picks a way of linking by the type of the piece. Ordinary junctions are
 * linked corner by corner, through the pairs that GetCorners yields, while roundabouts, custom
 * roads and curved corners are passed on to other code. The order of createdTrafficNodes decides
 * which arms count as neighbours.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Connects the crosswalks of a piece by walkways.</summary>
public static class CrosswalkConnections
{
    public static void UpdateCrosswalk(this RoadSegmentCreator creator, bool includeConnection)
    {
        // All crosswalks are laid before any are linked, because the linking code reads the
        // positions of their ends and whether they are active.
        creator.IterateAllNodes(node =>
        {
            creator.LayCrosswalk(node);
            node.Resize();
        });
        if (includeConnection)
            creator.ProcessCrosswalkConnections();
    }

    /// <summary>Lays the crosswalk of a node as the settings of its piece say.</summary>
    internal static void LayCrosswalk(this RoadSegmentCreator creator, TrafficNode node)
    {
        if (node.TrafficNodeCrosswalk is not { } crosswalk)
            return;
        var settings = creator.Crosswalks;
        node.TrafficLightCrossroad?.InitializeTrafficNodeCrosswalk(node);
        // The slot is the node's TempCreatorLocalIndex. For a slot of 0 or more, the crosswalk is
        // enabled only if its pedestrian nodes are too.
        crosswalk.Lay(node, new(
            creator.GetPedestrianNodeEnabledState(node.TempCreatorLocalIndex),
            creator.GetCrosswalkEnabledState(node.TempCreatorLocalIndex, relativePedestrianNodes: true),
            settings.crossWalkNodeShape,
            settings.crosswalkNodeWidth,
            settings.crosswalkNodeHeight,
            settings.customCrossWalkOffset));
    }

    /// <summary>Replaces the walkways between the crosswalks.</summary>
    public static void ProcessCrosswalkConnections(this RoadSegmentCreator creator)
    {
        var settings = creator.Crosswalks;
        // Clearing comes before the choice of branch, so a junction with addPedestrianNodes off
        // loses its old corner nodes and gets no new ones.
        creator.ClearCornerNodes();
        if (creator.roadSegmentType == RoadSegmentType.Roundabout)
            creator.customCreator?.ProcessCrosswalkConnections();
        else if (creator.IsCustomStraight)
            creator.CreateOffsetPedestrianNodes();
        else if (creator.IsStraightRoad)
            ConnectStraightRoadCrosswalks(creator);
        else if (!creator.IsCustom(includeStraight: false))
        {
            if (!settings.addPedestrianNodes)
                return;
            CreateCornerNodes(creator);
            TryToCreatePedestrianLoopedConnection(creator);
        }
        else if (creator.customTrafficNodeSettings || settings.addPedestrianNodes)
            creator.CreateCurvedCornerConnection(
                settings.connectCrosswalks,
                settings.crosswalkConnectionType != CrosswalkConnectionType.AlongPath);
    }

    public static void ClearCornerNodes(this RoadSegmentCreator creator)
    {
        // Destroying the corner nodes doesn't undo links that join two crosswalk ends directly, so
        // these are removed pair by pair below.
        creator.cornerPedestrianNodes.DestroySceneObjects();
        creator.CornerNodes.ClearChilds();
        foreach (var (first, second) in GetCorners(creator))
            first.RemoveConnection(second);
    }

    static void CreateCornerNodes(RoadSegmentCreator creator)
    {
        switch (creator.Crosswalks.pedestrianCornerConnectionType)
        {
            case PedestrianCornerConnectionType.CurvedCorner:
                // Both arguments are fixed, so the connectCrosswalks setting has no effect on an
                // ordinary junction.
                creator.CreateCurvedCornerConnection(connectCrosswalks: true, directConnection: false);
                break;
            case PedestrianCornerConnectionType.Straight:
                foreach (var (first, second) in GetCorners(creator))
                    first.AddConnection(second);
                break;
            case PedestrianCornerConnectionType.Corner:
                foreach (var (first, second) in GetCorners(creator))
                {
                    var position = GetCornerPointRelativeCenter(creator, first.Transform.Position, second.Transform.Position);
                    var corner = creator.CreateCornerNode(position);
                    corner.AddConnection(first);
                    corner.AddConnection(second);
                }
                break;
        }
    }

    /// <summary>
    /// The ends of neighbouring crosswalks that face each other across a corner. A piece with three arms
    /// has no corner between the last one and the first, and a piece with a single node has none at all.
    /// </summary>
    static IEnumerable<(PedestrianNode First, PedestrianNode Second)> GetCorners(RoadSegmentCreator creator)
    {
        // End 1 of each node is paired with end 0 of the next. Four nodes give the pairs 0-1, 1-2,
        // 2-3 and 3-0, where the remainder wraps the last one round; three give only 0-1 and 1-2.
        // A pair with a missing end is skipped.
        var count = creator.TrafficNodeCount;
        for (var i = 0; i < count; i++)
        {
            if (count == 1 || count == 3 && i == 2)
                yield break;
            var next = creator.createdTrafficNodes[(i + 1) % count];
            if (creator.createdTrafficNodes[i].GetCrosswalkNode(1) is { } first && next.GetCrosswalkNode(0) is { } second)
                yield return (first, second);
        }
    }

    /// <summary>The corner of the rectangle between two points that is nearer to the middle of the piece.</summary>
    static Vector3 GetCornerPointRelativeCenter(RoadSegmentCreator creator, Vector3 a, Vector3 b)
    {
        // The sides of the rectangle run along the world's x and z axes. With the centre at the
        // origin, a at x 2, z 6 and b at x 6, z 2, the candidates are (2, 2) and (6, 6), and the
        // first wins with a squared distance of 8 against 72.
        var center = creator.Transform.Position;
        var first = a with { Z = b.Z };
        var second = b with { Z = a.Z };
        return Vector3.DistanceSquared(first, center) < Vector3.DistanceSquared(second, center) ? first : second;
    }

    /// <summary>At a junction with three arms, pedestrians can also walk along the side without an arm.</summary>
    static void TryToCreatePedestrianLoopedConnection(RoadSegmentCreator creator)
    {
        if (creator.TrafficNodeCount != 3)
            return;
        if (creator.createdTrafficNodes[0].GetCrosswalkNode(0) is not { } first
            || creator.createdTrafficNodes[2].GetCrosswalkNode(1) is not { } last)
            return;
        // GetCorners leaves this pair out, so ClearCornerNodes doesn't unlink it. The link must be
        // removed here when the setting is off.
        if (creator.Crosswalks.loopPedestrianConnection)
            first.AddConnection(last);
        else
            first.RemoveConnection(last);
    }

    static void ConnectStraightRoadCrosswalks(RoadSegmentCreator creator)
    {
        // Only the first two nodes are linked, and only if both have a crosswalk.
        if (creator.TrafficNodeCount < 2)
            return;
        if (creator.createdTrafficNodes[0].TrafficNodeCrosswalk is { } first
            && creator.createdTrafficNodes[1].TrafficNodeCrosswalk is { } second)
            first.Connect(second);
    }
}
