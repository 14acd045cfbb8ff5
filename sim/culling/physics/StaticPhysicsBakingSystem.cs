namespace Streethaul.Sim.Culling;

/// <summary>Adds the cull components to the entities that are marked for it.</summary>
[RunsIn<BakingSystemGroup>]
[RunsBefore<CullStateBakingSystem>]
public sealed class StaticPhysicsBakingSystem : BakingSystem
{
    Query asked = null!;

    protected override void OnCreate()
    {
        asked = Entities.Query().All<BakingStaticPhysicsData>().WithTemplates();
        RunsOnlyWith(asked);
    }

    protected override void OnUpdate()
    {
        foreach (var entity in asked.ToArray())
            Entities.Add(entity, CullComponentsExtension.GetComponentSet(
                Entities.Read<BakingStaticPhysicsData>(entity).PreinitEnabling ? CullStateList.PreInit : CullStateList.Default));
    }
}
