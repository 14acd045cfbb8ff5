namespace Streethaul.Sim.CrowdAnim;

/// <summary>A scene's <see cref="GPUAnimationSettings"/>. Without one, crowd skins never change their clips.</summary>
public sealed class GPUAnimationSettingsAuthoring : SceneComponent
{
    public GPUAnimationSettings Config = new();
}

sealed class GPUAnimationSettingsBaker : Baker<GPUAnimationSettingsAuthoring>
{
    protected override void Bake(GPUAnimationSettingsAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new GPUAnimationSettingsReference { Config = authored.Config });
}
