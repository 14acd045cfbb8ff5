using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Puts the frame in order before anybody adds systems to it.</summary>
public sealed class CoreSimulationSystemsInitializer : InitializerBase
{
    EntityBindingService? entityBindingService;

    public EntityBindingConfigAuthoring? entityBindingConfigAuthoring;
    public RoadStreamingConfigAuthoring? roadStreamingConfig;

    /// <param name="entityBindingService">Null in a scene whose objects refer to no entities.</param>
    public void Construct(EntityBindingService? entityBindingService) => this.entityBindingService = entityBindingService;

    public override void Initialize()
    {
        if (entityBindingConfigAuthoring is { BindingAvailable: true })
            CreateBinding(entityBindingService!);
        Initialize(NetworkStatus!.ServerWorld);
        if (!NetworkStatus.Singleplayer)
            Initialize(NetworkStatus.ClientWorld);
    }

    /// <summary>Where roads come and go, the entities that somebody refers to do so too.</summary>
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

    /// <summary>What others have put before the begin-simulation point runs together, after the simulation's own first steps.</summary>
    static void ReorderBeginSimulation(EntityWorld world)
    {
        var simulation = world.GetOrCreate<SimulationSystemGroup>();
        var post = world.GetOrCreate<BeginPostSimulationGroup>();
        EntitySystem[] strays = [.. simulation.Members.TakeWhile(static member => member is not BeginSimulation)
            .Where(member => member is not BeginSimulationGroup && member != post)];
        foreach (var stray in strays)
        {
            simulation.Remove(stray);
            post.Add(stray);
        }
        if (post.Members.Count > 0)
            simulation.Add(post);
        else
            post.Enabled = false;
    }
}
