namespace Streethaul.Sim.Hybrid;

/// <summary>Tells the binding service of new entities that have an id.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class EntityBindingSystem : EntitySystem
{
    EntityBindingService? entityBindingService;
    Query unknown = null!;

    public void Initialize(EntityBindingService service)
    {
        entityBindingService = service;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        unknown = Entities.Query().All<EntityID, EntityIDInitTag>();
        RunsOnlyWith(unknown);
        Enabled = false;
    }

    /// <summary>Whoever is told may change the world, so nothing is walked through meanwhile.</summary>
    protected override void OnUpdate()
    {
        foreach (Entity entity in unknown.ToArray())
        {
            Entities.SetEnabled<EntityIDInitTag>(entity, false);
            entityBindingService!.RegisterEntity(entity, Entities.Read<EntityID>(entity).Value);
        }
    }
}

/// <summary>Tells the binding service of entities that went with their part of the road network.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class EntityBindingCleanupSystem : BeginSimulationSystemBase
{
    EntityBindingService? entityBindingService;
    Query gone = null!;

    public void Initialize(EntityBindingService service)
    {
        entityBindingService = service;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        gone = Entities.Query().Present<EntityBindingCleanup>().Absent<EntityID>();
        RunsOnlyWith(gone);
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (Entity entity in gone.ToArray())
        {
            entityBindingService!.UnregisterEntity(Entities.Read<EntityBindingCleanup>(entity).Value);
            GetCommandBuffer().Remove<EntityBindingCleanup>(entity);
        }
    }
}
