/*
 * Links the crosswalks at the two ends of a custom straight road by a chain of pedestrian nodes on
 * each side. The sideways distances come from the first node's crosswalk, and Connect then builds
 * one side per call. Both ends need a crosswalk, or nothing is created.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Creates walkways along both sides of a custom straight road.</summary>
public static class StraightWalkways
{
    public static void CreateOffsetPedestrianNodes(this RoadSegmentCreator creator)
    {
        var settings = creator.Crosswalks;
        if (!creator.IsCustomStraight || !settings.addAlongLine || !settings.addPedestrianNodes || !creator.HasTempPath(0))
            return;
        if (creator.createdTrafficNodes[0].TrafficNodeCrosswalk is not { } start
            || creator.createdTrafficNodes[1].TrafficNodeCrosswalk is not { } end)
            return;
        // The first node looks back along the line, so its right side is the line's left side.
        var right = -start.GetOffset(creator.createdTrafficNodes[0], side: -1).X + settings.lineNodeOffset;
        // Offsets to the right are positive. If GetOffset gives X = -4 and 4 and lineNodeOffset is
        // 1, the walkways lie at 5 and -5.
        var left = -start.GetOffset(creator.createdTrafficNodes[0], side: 1).X - settings.lineNodeOffset;
        Connect(creator, right, start.pedestrianNode1, end.pedestrianNode2);
        Connect(creator, left, start.pedestrianNode2, end.pedestrianNode1);
    }

    static void Connect(RoadSegmentCreator creator, float toTheRight, PedestrianNode? start, PedestrianNode? end)
    {
        if (start is null || end is null)
            return;
        var last = start;
        var line = creator.GetLineBesideMiddle(toTheRight);
        foreach (var node in PedestrianNodeUtils.CreateLine(creator.Object.Scene, creator.GetPedestrianNodeTemplate(), line,
            creator.Crosswalks.nodeSpacing, skipEdges: true))
        {
            creator.RegisterCornerNode(node);
            last.AddConnection(node);
            last = node;
        }
        // If the line yields no nodes, last is still start, so the two crosswalks are joined
        // directly.
        last.AddConnection(end);
    }
}
