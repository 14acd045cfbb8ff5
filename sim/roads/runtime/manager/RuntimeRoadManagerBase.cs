using System.Collections;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Base of the managers that add roads to a running city and remove them. First, it waits for the road graph, the map from paths to
/// nodes and, if the city has one, the grid in which paths are found by their position.
/// </summary>
public abstract class RuntimeRoadManagerBase : SceneComponent
{
    internal static readonly ComponentType[] PedestrianNodeArchetype =
    [
        ComponentType.Of<NodeCapacityComponent>(),
        ComponentType.Of<NodeLightSettingsComponent>(),
        ComponentType.Of<NodeSettingsComponent>(),
        ComponentType.Of<DynamicBuffer<NodeConnectionDataElement>>(),
        ComponentType.Of<NodeAvailableTag>(),
        ComponentType.Of<LocalTransform>(),
        ComponentType.Of<LocalToWorld>(),
        .. CullComponentsExtension.GetComponentSet(),
    ];

    Action? onInitialized;

    /// <summary>Roads can be added from now on.</summary>
    public bool Init { get; private set; }
    public bool WarmupComplete { get; protected set; }

    protected EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;
    protected PathGraphSystem.Singleton Graph { get; private set; } = null!;
    protected TrafficNodeResolverSystem.RuntimePathDataRef NodeResolver { get; private set; }

    /// <summary>Null in a city that doesn't search for paths by position.</summary>
    protected PathHashMapSystem.Singleton? PathHashMap { get; private set; }

    /// <summary>Raised once. A listener that is added later is called at once.</summary>
    public event Action OnInitialized
    {
        add
        {
            if (Init)
                value();
            else
                onInitialized += value;
        }
        remove => onInitialized -= value;
    }

    protected IEnumerator InitRoutine()
    {
        while (!EntityManager.HasSingleton<PathGraphSystem.Singleton>()
            || !EntityManager.HasSingleton<TrafficNodeResolverSystem.RuntimePathDataRef>())
            yield return null;
        Graph = EntityManager.Singleton<PathGraphSystem.Singleton>();
        NodeResolver = EntityManager.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        if (DefaultWorldHolder.Of(Host).Find<PathHashMapSystem>() is not null)
        {
            while (!EntityManager.HasSingleton<PathHashMapSystem.Singleton>())
                yield return null;
            PathHashMap = EntityManager.Singleton<PathHashMapSystem.Singleton>();
        }
        Warmup();
        do
            yield return null;
        while (!WarmupComplete);
        Init = true;
        onInitialized?.Invoke();
        onInitialized = null;
    }

    protected virtual void Warmup() => WarmupComplete = true;

    // ---- cars and pedestrians on roads that a derived manager changes or removes ----

    RoadUsers? users;
    RoadUsers Users => users ??= new RoadUsers(EntityManager);

    /// <summary>Removes all pedestrians who walk between this node and its neighbours, in either direction.</summary>
    protected void DestroyPedestrian(Entity sourceNode)
    {
        HashSet<EntityPair> walkways = [];
        if (EntityManager.TryRead(sourceNode, out DynamicBuffer<NodeConnectionDataElement>? neighbours) && neighbours is not null)
            foreach (ref var neighbour in neighbours)
                walkways.Add(new EntityPair(sourceNode, neighbour.ConnectedEntity));
        Users.DestroyPedestrians([], walkways);
    }

    protected void DestroyPedestrian(Entity sourceNode, Entity connectedNode) =>
        Users.DestroyPedestrians([], [new EntityPair(sourceNode, connectedNode)]);

    /// <summary>Cars that have chosen this path as their next one choose again.</summary>
    protected void UnselectPath(int path, HashSet<Entity>? ignored = null) => Users.UnselectPaths([path], ignored);

    /// <summary>Removes the cars on these paths. Those that are about to enter one of them choose again.</summary>
    protected void DestroyTraffic(IEnumerable<int> paths) => Users.DestroyTraffic([.. paths]);

    /// <summary>Creates the light of one light group of a junction.</summary>
    public static Entity CreateLightEntity(
        EntityManager entities,
        List<LightStateInfo> lightStates,
        int crossroadIndex,
        int crossroadId,
        int localLightIndex)
    {
        var light = entities.Create(
            ComponentType.Of<LightHandlerInitTag>(),
            ComponentType.Of<LightHandlerStateUpdateTag>(),
            ComponentType.Of<LightHandlerComponent>(),
            ComponentType.Of<LightHandlerID>(),
            ComponentType.Of<DynamicBuffer<LightHandlerStateElement>>());
        SetLightSettings(entities, light, lightStates, crossroadIndex, crossroadId, localLightIndex);
        return light;
    }

    public static void SetLightSettings(
        EntityManager entities,
        Entity light,
        List<LightStateInfo> lightStates,
        int crossroadIndex,
        int crossroadId,
        int localLightIndex)
    {
        var states = entities.Buffer<LightHandlerStateElement>(light);
        foreach (var state in lightStates)
            states.Add(new LightHandlerStateElement { LightState = state.LightState, Duration = state.Duration });
        entities.Write<LightHandlerComponent>(light) = new LightHandlerComponent
        { CrossRoadIndex = crossroadIndex, CycleDuration = lightStates.Sum(state => state.Duration) };
        entities.Write<LightHandlerID>(light).Value = crossroadId + localLightIndex;
    }
}
