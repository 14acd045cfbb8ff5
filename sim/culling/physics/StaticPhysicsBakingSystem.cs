/*
 * Turns each BakingStaticPhysicsData marker into a set of cull components, before
 * CullStateBakingSystem uses the CullStateBakingTag in that set to find the entity.
 */
namespace Streethaul.Sim.Culling;

/// <summary>Adds the cull components to the entities that are marked for it.</summary>
[RunsIn<BakingSystemGroup>]
[RunsBefore<CullStateBakingSystem>]
public sealed class StaticPhysicsBakingSystem : BakingSystem
{
    Query marked = null!;

    protected override void OnCreate()
    {
        marked = Entities.Query().All<BakingStaticPhysicsData>().WithTemplates();
        RunsOnlyWith(marked);
    }

    protected override void OnUpdate()
    {
        // The matches are copied to an array first, because adding components moves entities
        // between chunks.
        foreach (var entity in marked.ToArray())
            Entities.Add(entity, CullComponentsExtension.GetComponentSet(
                Entities.Read<BakingStaticPhysicsData>(entity).PreinitEnabling ? CullStateList.PreInit : CullStateList.Default));
    }
}
