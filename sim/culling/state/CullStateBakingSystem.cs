namespace Streethaul.Sim.Culling;

/// <summary>
/// Sets the first cull state of baked entities: visible if nothing is culled, otherwise <see cref="CullState.CloseToCamera"/> for poolable
/// ones. The others stay uninitialized.
/// </summary>
[RunsIn<PostBakingSystemGroup>(OrderLast = true)]
public sealed class CullStateBakingSystem : BakingSystem
{
    Query baked = null!;

    protected override void OnCreate()
    {
        baked = Entities.Query().Present<CullStateBakingTag, CullStateComponent>().WithTemplates();
        RunsOnlyWith(baked);
        RunsOnlyWith<CullSystemConfigReference>();
    }

    protected override void OnUpdate()
    {
        var isCulled = Entities.Singleton<CullSystemConfigReference>().Config.HasCull;
        foreach (var entity in baked.ToArray())
        {
            if (!isCulled)
                CullStateUtils.SetState(Entities, entity, CullState.InViewOfCamera);
            else if (Entities.Has<PoolableTag>(entity))
                CullStateUtils.SetState(Entities, entity, CullState.CloseToCamera);
        }
    }
}
