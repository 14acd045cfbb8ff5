using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Sets up the order of the frame before other initializers add systems.</summary>
public sealed class CoreSimulationSystemsInitializer : InitializerBase
{
    EntityBindingService? entityBindingService;

    public EntityBindingConfigAuthoring? entityBindingConfigAuthoring;
    public RoadStreamingConfigAuthoring? roadStreamingConfig;

    /// <param name="entityBindingService">Null in a scene whose objects don't refer to entities.</param>
    public void Construct(EntityBindingService? entityBindingService) => this.entityBindingService = entityBindingService;

    public override void Initialize()
    {
        if (entityBindingConfigAuthoring is { BindingAvailable: true })
            CreateBinding(entityBindingService!);
        Initialize(NetworkStatus!.ServerWorld);
        if (!NetworkStatus.Singleplayer)
            Initialize(NetworkStatus.ClientWorld);
    }

    /// <summary>Road streaming can unload entities to which objects refer, so the references need a cleanup.</summary>
    void CreateBinding(EntityBindingService service)
    {
        World.CreateAndAddSystemManaged<EntityBindingSystem>().Initialize(service);
        if (roadStreamingConfig is { StreamingIsEnabled: true })
            World.CreateAndAddSystemManaged<EntityBindingCleanupSystem>().Initialize(service);
    }

    void Initialize(EntityWorld world)
    {
        world.GetOrCreate<BeforeRigvoFixedStepGroup>().Rate = new FixedRateCatchUp(Host.Time.FixedDelta);
        ReorderBeginSimulation(world);
    }

    /// <summary>
    /// Makes all other systems that run before <see cref="BeginSimulation"/> wait for <see cref="BeginSimulationGroup"/>, by moving them
    /// into the group that follows it.
    /// </summary>
    static void ReorderBeginSimulation(EntityWorld world)
    {
        var simulation = world.GetOrCreate<SimulationSystemGroup>();
        var post = world.GetOrCreate<BeginPostSimulationGroup>();
        EntitySystem[] earlySystems = [.. simulation.Members.TakeWhile(static member => member is not BeginSimulation)
            .Where(member => member is not BeginSimulationGroup && member != post)];
        foreach (var system in earlySystems)
        {
            simulation.Remove(system);
            post.Add(system);
        }
        if (post.Members.Count > 0)
            simulation.Add(post);
        else
            post.Enabled = false;
    }
}
