namespace Streethaul.Sim.Samples;

/// <summary>Refers to the settings for aiming. One entity has this component in every gameplay scene.</summary>
public struct PlayerTargetSettingsReference
{
    public PlayerTargetSettings Config;
}

/// <summary>
/// When the city starts, this component replaces the baked settings for aiming by the scene's present ones, if
/// RuntimeConfigManager.RecreateOnStart is set. It bakes nothing itself: the baker of the general settings does that.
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
