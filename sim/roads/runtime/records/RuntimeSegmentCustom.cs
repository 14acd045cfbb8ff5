namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// A road piece that was created at run time: a part of a road with two nodes, a junction with more, or a place with one node where cars
/// turn round. <see cref="AllPaths"/> has all paths of the first node, then those of the second, and so on.
/// </summary>
public sealed class RuntimeSegmentCustom
{
    /// <summary>The light cycles of the junction. Without them, it has no lights.</summary>
    public SharedLightStateContainer? LightStateContainer;
    public readonly List<TrafficNodeData> Nodes = new(8);
    public readonly List<PedestrianNodeData> PedestrianNodes = new(32);
    public readonly List<PathData> AllPaths = new(8);

    /// <summary>The middle of the piece; zero until it is known.</summary>
    public Vector3 Position;
    public bool ForceDisableLight;

    /// <summary>A number that no other piece has. The road manager gives the piece a new one each time it adds it.</summary>
    public int CrossroadID;

    /// <summary>
    /// The index in the road graph of each path of <see cref="AllPaths"/>, while the piece is part of the running city. Set by the road
    /// manager.
    /// </summary>
    public List<int>? TakenPaths;

    /// <summary>The centre line of a straight piece that has no lanes yet.</summary>
    public PathData? TempPath;

    /// <summary>
    /// The junction's number among those with lights. Its lights and nodes in the running city have it, too. Set by the road manager.
    /// </summary>
    public int CrossroadIndex;

    public RuntimeSegmentCustom() { }

    public RuntimeSegmentCustom(Vector3 position) => Position = position;

    public int NodeCount => Nodes.Count;
    public bool StraightRoad => NodeCount == 2;
    public bool Intersection => NodeCount != 2;
    public bool LightCrossroad => NodeCount > 2;
    public bool TrafficLightEnabled => LightCrossroad && !ForceDisableLight;

    public TrafficNodeData? GetNode(int index) => index >= 0 && index < NodeCount ? Nodes[index] : null;
    public int GetNodeIndex(TrafficNodeData node) => Nodes.IndexOf(node);
    public TrafficNodeData? GetConnectedNode(PedestrianNodeData pedestrianNode) => GetNode(pedestrianNode.ConnectedNodeIndex);

    public bool HasLocalPathIndex(TrafficNodeData node, int localPathIndex) =>
        node.MinLocalPathIndex <= localPathIndex && localPathIndex < node.MaxLocalPathIndex;

    public int GetPathCount(TrafficNodeData node) => node.PathCount;
    public PathData GetPathData(int localPathIndex) => AllPaths[localPathIndex];

    /// <summary>The path's index in the road graph. Only for a piece that is part of the running city.</summary>
    public int GetPathIndex(int localPathIndex) => TakenPaths![localPathIndex];
    public int GetPathIndex(PathData path) => GetPathIndex(path.LocalPathIndex);
    public int GetGlobalPath(int localPathIndex) => GetPathIndex(localPathIndex);
    public bool RemoveGlobalPath(int globalPathIndex) => TakenPaths!.Remove(globalPathIndex);

    public void AddLightContainer(SharedLightStateContainer? container) => LightStateContainer = container;

    /// <summary>Adds the paths of a node. Call this once for each node, in the order of the nodes.</summary>
    public void AddNodeData(TrafficNodeData node, List<PathData> nodePaths, bool registerNode)
    {
        if (registerNode)
        {
            node.Owner = this;
            node.LocalNodeIndex = NodeCount;
            Nodes.Add(node);
        }
        var index = GetNode(node.LocalNodeIndex - 1)?.MaxLocalPathIndex ?? 0;
        node.MinLocalPathIndex = index;
        foreach (var path in nodePaths)
        {
            path.LocalPathIndex = index++;
            AllPaths.Add(path);
        }
        node.MaxLocalPathIndex = index;
    }

    /// <summary>Adds one more path to a node. Only for a piece that isn't part of the running city yet.</summary>
    public void AddPath(TrafficNodeData node, PathData path)
    {
        AllPaths.Insert(node.MaxLocalPathIndex, path);
        node.MaxLocalPathIndex++;
        for (var i = GetNodeIndex(node) + 1; i < NodeCount; i++)
        {
            Nodes[i].MinLocalPathIndex++;
            Nodes[i].MaxLocalPathIndex++;
        }
        for (var i = node.MaxLocalPathIndex - 1; i < AllPaths.Count; i++)
            AllPaths[i].LocalPathIndex = i;
    }

    /// <summary>Keeps the nodes, but without their paths and crosswalks.</summary>
    internal void ForgetInternalObjects()
    {
        foreach (var node in Nodes)
        {
            node.MinLocalPathIndex = 0;
            node.MaxLocalPathIndex = 0;
            node.CrosswalkNodeLeft = null;
            node.CrosswalkNodeRight = null;
        }
        AllPaths.Clear();
        PedestrianNodes.Clear();
    }

    public void Clear()
    {
        LightStateContainer = null;
        Nodes.Clear();
        PedestrianNodes.Clear();
        AllPaths.Clear();
        TempPath = null;
        CrossroadID = 0;
        Position = default;
        ForceDisableLight = false;
    }

    /// <summary>Forgets which indexes its paths had in the road graph.</summary>
    public void Dispose() => TakenPaths = null;
}
