using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Stores which traffic nodes are at the ends of each path. It is enabled at the start, as soon as there is a road graph. Every path of the
/// graph then has an entry, whether its nodes are loaded or not. When a part of an authored road network (a <see cref="SegmentComponent"/>)
/// is loaded, its nodes are stored, and linked with those of the parts round it.
/// </summary>
[RunsIn<StructuralInitGroup>]
public sealed class TrafficNodeResolverSystem : EntitySystem
{
    const int InitialCapacity = 1000;

    /// <summary>Only one entity has this. All copies share the same map, and only the main thread writes to it.</summary>
    public struct RuntimePathDataRef
    {
        /// <summary>By global path index.</summary>
        public Dictionary<int, RuntimePathData>? PathDataHashMap;

        public readonly int Count => PathDataHashMap?.Count ?? 0;

        /// <summary>Also true for a path whose nodes aren't loaded. Both nodes are none then.</summary>
        public readonly bool TryGetValue(int globalPathIndex, out Entity sourceTrafficNode, out Entity connectedTrafficNode)
        {
            var found = PathDataHashMap!.TryGetValue(globalPathIndex, out var nodes);
            sourceTrafficNode = nodes.SourceNode;
            connectedTrafficNode = nodes.ConnectedNode;
            return found;
        }

        public readonly Entity TryToGetSourceNode(int globalPathIndex) => PathDataHashMap!.GetValueOrDefault(globalPathIndex).SourceNode;

        public readonly Entity TryToGetConnectedNode(int globalPathIndex) =>
            PathDataHashMap!.GetValueOrDefault(globalPathIndex).ConnectedNode;

        public readonly bool HasPath(int globalPathIndex) => PathDataHashMap!.ContainsKey(globalPathIndex);

        public readonly void AddPath(int globalPathIndex, Entity sourceTrafficNode, Entity connectedTrafficNode) =>
            PathDataHashMap![globalPathIndex] = new RuntimePathData
            {
                SourceNode = sourceTrafficNode,
                ConnectedNode = connectedTrafficNode
            };

        public readonly void RemovePath(int globalPathIndex) => PathDataHashMap!.Remove(globalPathIndex);
        public readonly void Clear() => PathDataHashMap?.Clear();
    }

    RuntimePathDataRef paths;
    TrafficNodeLinks trafficNodes = null!;
    PedestrianLinks pedestrianNodes = null!;
    Query arrived = null!;
    RoadUsers users = null!;

    /// <summary>
    /// The map of the current host's world. If there is no such world, <see cref="RuntimePathDataRef.PathDataHashMap"/> is null.
    /// </summary>
    public static RuntimePathDataRef PathDataHashMapStaticRef =>
        Host.Current?.EntityWorld?.Find<TrafficNodeResolverSystem>()?.paths ?? default;

    protected override void OnCreate()
    {
        paths = new RuntimePathDataRef { PathDataHashMap = new Dictionary<int, RuntimePathData>(InitialCapacity) };
        Entities.Add(Entities.Create(), paths);
        trafficNodes = new TrafficNodeLinks(Entities, paths);
        pedestrianNodes = new PedestrianLinks(Entities);
        arrived = Entities.Query().All<SegmentComponent, SegmentInitTag>();
        users = new RoadUsers(Entities);
        Enabled = false;
    }

    protected override void OnStartRunning() => Initialize();

    protected override void OnUpdate()
    {
        if (arrived.IsEmpty)
            return;
        foreach (var segment in arrived.ToArray())
        {
            foreach (var node in Entities.Read<DynamicBuffer<SegmentPedestrianNodeData>>(segment))
                pedestrianNodes.Arrive(node.Entity);
            foreach (var node in Entities.Read<DynamicBuffer<SegmentTrafficNodeData>>(segment))
                trafficNodes.Arrive(node.Entity);
            Entities.SetEnabled<SegmentInitTag>(segment, false);
        }
        users.HeadForLoadedNodes(paths);
    }

    /// <summary>Removes the links of a segment that is about to be unloaded. They are created again when it is loaded.</summary>
    internal void Unlink(Entity segment)
    {
        foreach (var node in Entities.Read<DynamicBuffer<SegmentPedestrianNodeData>>(segment))
            pedestrianNodes.Leave(node.Entity);
        foreach (var node in Entities.Read<DynamicBuffer<SegmentTrafficNodeData>>(segment))
            trafficNodes.Leave(node.Entity);
    }

    public void Initialize()
    {
        if (paths.Count > 0)
            return;
        var count = Entities.Singleton<PathGraphSystem.Singleton>().allPaths.Count;
        for (var path = 0; path < count; path++)
            paths.AddPath(path, Entity.Null, Entity.Null);
    }
}
