namespace Streethaul.Sim.Hybrid;

/// <summary>Registers new entities that have an id with the binding service.</summary>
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

    /// <summary>Works on a copy of the list, because listeners may create or remove entities.</summary>
    protected override void OnUpdate()
    {
        foreach (var entity in unknown.ToArray())
        {
            Entities.SetEnabled<EntityIDInitTag>(entity, false);
            entityBindingService!.RegisterEntity(entity, Entities.Read<EntityID>(entity).Value);
        }
    }
}

/// <summary>Unregisters entities that were unloaded with their part of the road network.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class EntityBindingCleanupSystem : CleanupSystem<EntityBindingCleanup>
{
    EntityBindingService? entityBindingService;

    public void Initialize(EntityBindingService service)
    {
        entityBindingService = service;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    protected override Query Choose(Query holders) => holders.Absent<EntityID>();

    protected override void Release(Entity holder, EntityBindingCleanup id) => entityBindingService!.UnregisterEntity(holder, id.Value);
}
