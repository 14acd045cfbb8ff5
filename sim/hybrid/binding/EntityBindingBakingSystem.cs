/*
 * Copies the id in each EntityIDBakingData to an EntityID component and adds an EntityIDInitTag,
 * provided that the binding config allows it.
 */
namespace Streethaul.Sim.Hybrid;

/// <summary>Gives baked entities the ids by which scene objects refer to them.</summary>
public sealed class EntityBindingBakingSystem : BakingSystem
{
    Query named = null!;

    protected override void OnCreate()
    {
        named = Entities.Query().All<EntityIDBakingData>();
        RunsOnlyWith(named);
        RunsOnlyWith<EntityBindingConfigReference>();
    }

    protected override void OnUpdate()
    {
        // The query in OnCreate only ensures that a config exists, which can still have binding
        // switched off.
        if (!Entities.Singleton<EntityBindingConfigReference>().Config.IsAvailable)
            return;
        foreach (var entity in named.ToArray())
        {
            Entities.Add<EntityIDInitTag>(entity);
            Entities.Add(entity, new EntityID { Value = Entities.Read<EntityIDBakingData>(entity).Value });
        }
    }
}
