/*
 * Sets up custom routes for pedestrians and answers questions about them. Wake creates the systems
 * involved, fetches their request queues and publishes the config. Later calls read the route
 * buffer directly or queue a request for components, which PedestrianCustomPathStructuralSystem
 * serves.
 */
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Sends pedestrians to a node.</summary>
public sealed class PedestrianCustomPathService : EntityCustomPathServiceBase
{
    Query pedestrianQuery = null!;

    /// <summary>The service that woke last.</summary>
    public static PedestrianCustomPathService? Instance => Host.Current?.Service<PedestrianCustomPathService>();

    protected override void Wake()
    {
        pedestrianQuery = EntityManager.Query().All<DynamicBuffer<NodeSequenceElement>, CustomReachTargetTag>();
        Host.SetService(this);
        // These systems are created on request, so they have to be asked for here.
        CreateSystem<SequenceNodeReachProccesingSystem>();
        CreateSystem<SequenceReachDestinationSystem>();
        CreateSystem<PedestrianPathfindingSystem>();
        CreateSystem<SequenceNextNodeSystem>();
        CreateSystem<PedestrianPathfindingAchieveSystem>();
        CreateSystem<PedestrianCustomPathEventSystem>();
        CreateSystem<PedestrianCustomPathStructuralSystem>();
        if (registerStatusEvents)
            ListenTo(CreateSystem<PedestrianCustomPathEventInvokerSystem>());
        // The queues can be fetched only after their systems exist, since
        // PedestrianCustomPathEventSystem, for one, adds its queue in OnCreate.
        Requests = EntityManager.Singleton<PedestrianCustomPathEventSystem.Singleton>();
        ComponentRequests = EntityManager.Singleton<PedestrianCustomPathStructuralSystem.Singleton>();
        // PedestrianPathfindingSystem and PedestrianCustomPathEventSystem don't run until this
        // config exists.
        SetConfig(new PedestrianPathAgentConfigReference { Config = Config });
    }

    public DynamicBuffer<NodeSequenceElement> GetPathBuffer(Entity entity) => EntityManager.Buffer<NodeSequenceElement>(entity);

    public override bool EntityHasRouteComponent(Entity entity) => EntityManager.Has<DynamicBuffer<NodeSequenceElement>>(entity);
    public override bool IsFollowingPath(Entity entity) => EntityHasRouteComponent(entity) && !EntityManager.IsEnabled<IdleTag>(entity);

    public override void GetPathPoints(Entity entity, List<Vector3> points)
    {
        points.Clear();
        points.Add(EntityManager.Read<LocalToWorld>(entity).Position);
        var route = GetPathBuffer(entity);
        var destination = EntityManager.Read<DestinationComponent>(entity);
        // A route may begin with the node he is heading for. With destination A and route A, B the
        // points are his position, A, B; with route B, C they are his position, A, B, C. Without
        // this test A would appear twice in the first case.
        if (route.Length == 0 || route[0].Entity != destination.DestinationNode)
            points.Add(destination.Value);
        foreach (ref var node in route)
            points.Add(EntityManager.Read<LocalToWorld>(node.Entity).Position);
    }

    /// <summary>
    /// The query needs CustomReachTargetTag enabled, so pedestrians who merely carry the components
    /// aren't returned.
    /// </summary>
    public override Entity[] GetAgentEntities() => pedestrianQuery.ToArray();

    /// <summary>
    /// Returns false if the route buffer is already there. After a true result the components are
    /// still missing until the queued request is served.
    /// </summary>
    public override bool AddFollowPathComponents(Entity entity)
    {
        if (EntityHasRouteComponent(entity))
            return false;
        if (allowStructuralChanges)
            ComponentRequests.AddComponents(entity);
        else
            Log.Error(
                "PedestrianCustomPathService. Entity found without pathfinding component make sure you have added <b>PedestrianPathfindingAuthoring</b> to pedestrian entity templates otherwise disable <b>allowStructralChanges</b>");
        return true;
    }
}
