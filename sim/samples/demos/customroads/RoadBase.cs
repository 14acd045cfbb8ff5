namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>A lane from one end of a road.</summary>
public class PathData
{
    /// <summary>In driving order.</summary>
    public List<Vector3> Waypoints = [];

    /// <summary>As its source has it.</summary>
    public float SpeedLimit;
}

/// <summary>A road made by hand, as lists of the lanes that leave each of its ends.</summary>
public abstract class RoadBase : SceneComponent
{
    static readonly Color laneColor = Color.Hex("#3D8BFF");

    /// <summary>One end of a road.</summary>
    public class NodeData
    {
        public Vector3 Position;

        /// <summary>Looks out of the road.</summary>
        public Quaternion Rotation;
        public List<PathData> Paths = [];

        /// <summary>The road that meets this one here.</summary>
        public RoadBase? ConnectedRoad;
    }

    public float laneWidth = 4; // metres

    /// <summary>In each direction.</summary>
    public int laneCount = 2;

    /// <summary>Made anew each time.</summary>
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
        for (int i = 1; i < lane.Waypoints.Count; i++)
            DebugDraw.Line(lane.Waypoints[i - 1], lane.Waypoints[i], laneColor);
    }
}
