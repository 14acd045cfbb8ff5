namespace Streethaul.Sim.CrowdAnim;

/// <summary>Adds the <see cref="GPUAnimationSettings"/> of a scene. Without them, crowd skins get no clips, so they aren't drawn.</summary>
public sealed class GPUAnimationSettingsAuthoring : SceneComponent
{
    public GPUAnimationSettings Config = new();
}

sealed class GPUAnimationSettingsBaker : Baker<GPUAnimationSettingsAuthoring>
{
    protected override void Bake(GPUAnimationSettingsAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new GPUAnimationSettingsReference { Config = authored.Config });
}
