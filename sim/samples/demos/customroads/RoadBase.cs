namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>A lane of a road made by hand.</summary>
public class PathData
{
    /// <summary>In driving direction.</summary>
    public List<Vector3> Waypoints = [];

    /// <summary>In km/h.</summary>
    public float SpeedLimit;
}

/// <summary>A road made by hand. It lists the lanes that start at each of its ends.</summary>
public abstract class RoadBase : SceneComponent
{
    static readonly Color laneColor = Color.Hex("#3D8BFF");

    /// <summary>One end of a road.</summary>
    public class NodeData
    {
        public Vector3 Position;

        /// <summary>Faces out of the road.</summary>
        public Quaternion Rotation;
        /// <summary>The lanes that start here.</summary>
        public List<PathData> Paths = [];

        /// <summary>The road that is connected at this end.</summary>
        public RoadBase? ConnectedRoad;
    }

    public float laneWidth = 4; // metres

    /// <summary>Number of lanes in each direction.</summary>
    public int laneCount = 2;

    /// <summary>The ends of the road. <see cref="GenerateWaypoints"/> replaces them.</summary>
    public List<NodeData> nodes = [];

    public abstract void GenerateWaypoints();

    protected override void EachFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        foreach (var node in nodes)
            DrawRoutes(node.Paths);
    }

    protected void DrawRoutes(List<PathData> lanes) => lanes.ForEach(DrawRoute);

    protected void DrawRoute(PathData lane)
    {
        for (var i = 1; i < lane.Waypoints.Count; i++)
            DebugDraw.Line(lane.Waypoints[i - 1], lane.Waypoints[i], laneColor);
    }
}
