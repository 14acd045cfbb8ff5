namespace Streethaul.Sim.Samples;

/// <summary>On one entity of a world with a player on foot.</summary>
public struct PlayerTargetSettingsReference
{
    public PlayerTargetSettings Config;
}

/// <summary>
/// Makes the aiming settings anew from the scene's record, when its configs are replaced at the start. The record itself is what is baked.
/// </summary>
public sealed class PlayerTargetSettingsRuntimeAuthoring : RuntimeConfigUpdater<PlayerTargetSettingsReference, PlayerTargetSettings>
{
    public CitySettingsInitializerBase settingsInitializer = null!;
    public IInputSettings inputSettings = null!;

    protected override bool Updatable => false;

    public void Construct(IInputSettings inputSettings) => this.inputSettings = inputSettings;

    public static PlayerTargetSettingsReference CreateConfigStatic(PlayerTargetSettings settings) => new() { Config = settings };

    public override PlayerTargetSettingsReference CreateConfig(PlayerTargetSettings blobRef) => CreateConfigStatic(blobRef);

    protected override PlayerTargetSettings CreateConfigBlob() =>
        settingsInitializer.GetSettings<GeneralSettingData>()!.GetPlayerTargetSettings(inputSettings);

    protected internal override void Bake(EntityManager entities) { }
}
