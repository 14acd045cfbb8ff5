/*
 * Shortens or lengthens a custom straight road by changing its middle path and the traffic node at
 * the affected end together. Both CutSegment overloads lead to Cut, which treats one end at a
 * time, and the road is recalculated once after the cuts. ContinuePath picks the end itself and
 * recalculates the custom path last.
 */
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>Shortens and lengthens custom straight roads.</summary>
public static class RoadCutting
{
    /// <summary>Shortens the road at the end that has this node.</summary>
    public static void CutSegment(this RoadSegmentCreator creator, TrafficNode node, float distance)
    {
        // Any node but the first selects the far end, so pass one of this road's own nodes.
        if (node == creator.createdTrafficNodes[0])
            creator.CutSegment(distance, 0);
        else
            creator.CutSegment(0, distance);
    }

    public static void CutSegment(this RoadSegmentCreator creator, float startOffset, float endOffset)
    {
        if (!creator.IsCustomStraight)
            throw new InvalidOperationException("CutSegment can be used for CustomStraightRoad only");
        if (startOffset > 0)
            Cut(creator, startOffset, atEnd: false);
        if (endOffset > 0)
            Cut(creator, endOffset, atEnd: true);
        creator.Recalculate();
    }

    static void Cut(RoadSegmentCreator creator, float distance, bool atEnd)
    {
        var middle = creator.GetTempPath(0)!;
        List<Vector3> points = [.. middle.Nodes.Select(node => node.Position)];
        RoadSceneUtils.CutLine(points, atEnd, distance, out var position, out var rotation, out var cutCount);
        creator.createdTrafficNodes[atEnd ? 1 : 0].Transform.Place(position, rotation);
        // The index is worked out anew on each pass because the list shrinks. With 5 nodes and a
        // cutCount of 2 at the end, nodes 4 and 3 go, and node 2 then moves to the cut.
        for (var i = 0; i < cutCount; i++)
            middle.RemoveNodeAt(atEnd ? middle.Nodes.Count - 1 : 0, autoRecreatePath: false);
        middle.Nodes[atEnd ? ^1 : 0].Position = position;
    }

    /// <summary>Extends the nearer end of the road to a point. The old end becomes a bend.</summary>
    public static void ContinuePath(this RoadSegmentCreator creator, Vector3 position)
    {
        if (creator.GetTempPath(0) is not { } middle)
            return;
        var start = creator.createdTrafficNodes[0].Transform;
        var end = creator.createdTrafficNodes[1].Transform;
        var atEnd = Vector3.Distance(position, end.Position) < Vector3.Distance(position, start.Position);
        var moved = atEnd ? end : start;
        // Must be read before Place moves the node, as the heading and the bend both need the old
        // position.
        var bend = moved.Position;
        moved.Place(position, Rotations.Look((position - bend).Flat()));
        if (atEnd)
            middle.AddNode(position);
        else
        {
            // Index 1 keeps the start's node first, with the bend right after it.
            middle.InsertNode(1).Position = bend;
            middle.RenameNodes();
        }
        creator.RecalculateCustomPath(recreatePath: true);
    }
}
