namespace Streethaul.Sim.Hybrid;

/// <summary>Lets a prop spout when it is knocked over. The prop needs a reset of its own, or it would never stop.</summary>
public sealed class HydrantAuthoring : SceneComponent
{
    public VFXType vfxType;
}

public struct HydrantTag;

public struct PropsVFXData
{
    /// <summary>The entity of the effect that runs, if one does.</summary>
    public Entity RelatedEntity;
    public VFXType VFXType;
}

sealed class HydrantAuthoringBaker : Baker<HydrantAuthoring>
{
    protected override void Bake(HydrantAuthoring hydrant)
    {
        Entity entity = GetEntity();
        AddComponent<HydrantTag>(entity);
        AddComponent(entity, new PropsVFXData { VFXType = hydrant.vfxType });
    }
}
