namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Makes a prop spout water when it is knocked over. It needs <see cref="PropsAuthoring.hasCustomPropReset"/>, or the water never stops.
/// </summary>
public sealed class HydrantAuthoring : SceneComponent
{
    public VFXType vfxType;
}

public struct HydrantTag;

public struct PropsVFXData
{
    /// <summary>The entity of the running effect, or the null entity.</summary>
    public Entity RelatedEntity;
    public VFXType VFXType;
}

sealed class HydrantAuthoringBaker : Baker<HydrantAuthoring>
{
    protected override void Bake(HydrantAuthoring hydrant)
    {
        var entity = GetEntity();
        AddComponent<HydrantTag>(entity);
        AddComponent(entity, new PropsVFXData { VFXType = hydrant.vfxType });
    }
}
