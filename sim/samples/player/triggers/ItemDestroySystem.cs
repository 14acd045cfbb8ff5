using Streethaul.Sim.Samples.Level;

namespace Streethaul.Sim.Samples;

/// <summary>Removes items that were taken.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class ItemDestroySystem : BeginSimulationSystemBase
{
    Query taken = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(taken = Entities.Query().Off<PooledEventTag>().All<ItemComponent, ItemTakenTag>());
    }

    protected override void OnUpdate()
    {
        foreach (var item in taken.ToArray())
            PoolEntityUtils.DestroyEntity(Entities, item);
    }
}
