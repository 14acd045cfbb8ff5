namespace Streethaul.Sim.Roads.Runtime;

sealed class RoadLine(int id, PathData centreLine, RoadSceneUtils.BaseSettings settings)
{
    public readonly int Id = id;
    public readonly PathData CentreLine = centreLine;
    public readonly RoadSceneUtils.BaseSettings Settings = settings;

    /// <summary>The line meets others, so it is cut into pieces.</summary>
    public bool IsIntersected;

    public List<Vector3> Points => CentreLine.Waypoints;
}
