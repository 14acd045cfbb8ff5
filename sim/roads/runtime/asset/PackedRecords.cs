namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// A stored road piece. Its nodes refer to others by their index among all nodes of the asset; -1 stands for none.
/// </summary>
public sealed class RuntimeSegmentCustomPacked
{
    public Vector3 Position;
    public SharedLightStateContainer? LightStateContainer;
    public List<TrafficNodeDataPacked> Nodes = [];
    public List<PedestrianNodeDataPacked> PedestrianNodes = [];
    public List<PathData> AllPaths = [];
}

public sealed class TrafficNodeDataPacked
{
    public required TrafficNodeData Data;
    public int Index;
    public int CrosswalkNodeLeftIndex = -1;

    /// <summary>An index too, despite its name.</summary>
    public int CrosswalkNodeRight = -1;
    public int ConnectedNodeIndex = -1;
}

public sealed class PedestrianNodeDataPacked
{
    public int Index;
    public required PedestrianNodeData Data;
    public int Previous = -1;
    public int Next = -1;
}
