namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A metre of road. It is added and removed at the start, so that the first street takes no longer than the others.</summary>
static class WarmupSegment
{
    public static RuntimeSegmentCustom Create()
    {
        var segment = new RuntimeSegmentCustom();
        segment.AddNodes(
            [Node(new Vector3(0, 0, 1), -Vector3.UnitZ, isEnd: false), Node(new Vector3(0, 0, 2), Vector3.UnitZ, isEnd: true)],
            ignoreEmptyPaths: true);
        for (var x = -2; x <= 2; x += 4)
        {
            segment.AddPath(segment.Nodes[0], new PathData { Waypoints = [new Vector3(x, 0, 1), new Vector3(x, 0, 2)] });
            segment.CreatePedestrianNode(new Vector3(x, 0, 1), width: 2, height: 2, NodeShapeType.Circle, endNode: true);
        }
        return segment;
    }

    static RoadSceneUtils.NodeSettings Node(Vector3 position, Vector3 forward, bool isEnd)
    {
        var settings = new RoadSceneUtils.BaseSettings { LaneCount = 2, IsOneWay = true, IsEndOfOneWay = isEnd };
        return new RoadSceneUtils.NodeSettings(position, Rotations.Look(forward), settings, paths: null);
    }
}
