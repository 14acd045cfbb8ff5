using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Splines;

namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>
/// The lanes of a junction. They are copied from an authored junction, which is generated for this purpose and then removed.
/// </summary>
public class IntersectionRoad : RoadBase
{
    /// <summary>The splines of the roads that end here.</summary>
    public List<Spline> sceneContainers = [];

    /// <summary>Makes the <see cref="RoadSegmentCreator"/> that generates the authored junction.</summary>
    public Template creatorTemplate = null!;

    public override void GenerateWaypoints()
    {
        nodes.Clear();
        var creator = Object.Scene.Create(creatorTemplate).Get<RoadSegmentCreator>()!;
        RoadSceneUtils.CreateIntersection(
            creator,
            sceneContainers,
            nodeSettings: null,
            new RoadSceneUtils.SegmentSettings { LaneCount = laneCount, LaneWidth = laneWidth });
        Transform.Position = creator.Transform.Position;
        creator.IterateAllNodes(node => nodes.Add(new NodeData
        {
            Position = node.Transform.Position,
            Rotation = node.Transform.Rotation,
            Paths = [.. node.Lanes.SelectMany(lane => lane.paths).Select(LaneOf)],
            ConnectedRoad = nodes.Count < sceneContainers.Count ? sceneContainers[nodes.Count].Get<SplineRoad>() : null,
        }));
        creator.Object.DestroyNow();
    }

    static PathData LaneOf(Path path) => new() { Waypoints = [.. path.WaypointPositions], SpeedLimit = path.PathSpeedLimit };
}
