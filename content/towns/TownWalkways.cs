using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Joins places beside the streets, such as doors and benches, to the walkways of a finished road network.</summary>
sealed class TownWalkways(RoadParent roads, PedestrianNodeCreator creator)
{
    /// <summary>Metres from the end of a way within which that end serves as well.</summary>
    const float NearEnd = 2;

    /// <summary>What was laid so far, apart from the pavements.</summary>
    public IEnumerable<Vector3[]> Laid =>
        from node in creator.CreatedPedestrianNodes
        from other in node.DefaultConnectedPedestrianNodes
        select (Vector3[])[node.Transform.Position, other.Transform.Position];

    /// <summary>For places that belong to a single piece of the network.</summary>
    public static TownWalkways Of(RoadSegmentCreator piece) => new(
        piece.Object.GetInParents<RoadParent>()!,
        piece.CornerNodes.Object.Get<PedestrianNodeCreator>() ?? piece.CornerNodes.Object.Add<PedestrianNodeCreator>(SetUp));

    /// <summary>Nodes lie where they are put, and join nothing by themselves.</summary>
    public static void SetUp(PedestrianNodeCreator creator)
    {
        creator.autoSnapPosition = false;
        creator.autoSplitConnection = PedestrianNodeCreator.AutoSplitConnectionType.Disabled;
    }

    /// <summary>Adds a node to the walkways of a piece, as broad as they are, which joins nothing yet.</summary>
    public static PedestrianNode Put(Vector3 place, RoadSegmentCreator piece)
    {
        var node = PedestrianNodeUtils.InstantiateTemplate(
            piece.Object.Scene,
            PedestrianNodeUtils.NodeTemplate,
            place,
            piece.CornerNodes);
        node.MaxPathWidth = TownPieces.WalkwayWidth;
        return node;
    }

    public PedestrianNode Join(Vector3 place, PedestrianNodeType type)
    {
        var turnOff = FindTurnOff(place)!;
        var node = creator.Create(place);
        node.ChangeNodeType(type);
        node.AddConnection(turnOff);
        if (type == PedestrianNodeType.House)
            LetPeopleOut(node, turnOff);
        return node;
    }

    public void Lead(IReadOnlyList<Vector3> path)
    {
        PedestrianNode? last = null;
        for (var i = 0; i < path.Count; i++)
        {
            var point = path[i];
            var node = creator.CreatedPedestrianNodes.FirstOrDefault(known => Vector3.Distance(known.Transform.Position, point) < 0.1f)
                ?? (i == 0 || i == path.Count - 1 ? FindTurnOff(point)! : creator.Create(point));
            if (last is not null)
                node.AddConnection(last);
            last = node;
        }
    }

    /// <summary>Also while somebody looks. That takes two nodes, but nobody appears on the pavement itself.</summary>
    static void LetPeopleOut(PedestrianNode door, PedestrianNode turnOff)
    {
        door.CanSpawnInView = turnOff.CanSpawnInView = true;
        turnOff.ChanceToSpawn = 0;
        door.PriorityWeight = 0.3f;
    }

    /// <summary>Where the nearest way passes the place. Null if there are no ways.</summary>
    public PedestrianNode? FindTurnOff(Vector3 place)
    {
        if (!Ways().Any())
            return null;
        var (a, b) = NearestWay(place);
        var point = OnWay((a, b), place);
        if (Vector3.Distance(point, a.Transform.Position) < NearEnd)
            return a;
        if (Vector3.Distance(point, b.Transform.Position) < NearEnd)
            return b;
        var turnOff = creator.Create(point);
        creator.TryToSplitConnection(a, b, turnOff);
        turnOff.MaxPathWidth = MathF.Min(a.MaxPathWidth, b.MaxPathWidth);
        return turnOff;
    }

    public Vector3 NearestPoint(Vector3 place) => OnWay(NearestWay(place), place);

    (PedestrianNode, PedestrianNode) NearestWay(Vector3 place) => Ways().MinBy(way => Vector3.DistanceSquared(OnWay(way, place), place));

    /// <summary>Crossings are none, and neither are the ways to other doors.</summary>
    IEnumerable<(PedestrianNode, PedestrianNode)> Ways() =>
        from a in roads.Object.GetInChildren<PedestrianNode>()
        where a.PedestrianNodeType == PedestrianNodeType.Default
        from b in a.DefaultConnectedPedestrianNodes
        where b.PedestrianNodeType == PedestrianNodeType.Default
            && (a.ConnectedTrafficNode is null || a.ConnectedTrafficNode != b.ConnectedTrafficNode)
        select (a, b);

    static Vector3 OnWay((PedestrianNode A, PedestrianNode B) way, Vector3 place) =>
        Math3d.ProjectPointOnLineSegment(way.A.Transform.Position, way.B.Transform.Position, place);
}
