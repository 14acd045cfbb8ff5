namespace Streethaul.Sim.Samples;

/// <summary>What the player holds. A gamepad takes the place of a touch screen's sticks, so both count as one.</summary>
public sealed class InputPlatform
{
    /// <summary>No mouse and no keyboard: sticks steer and aim. Null until somebody has chosen; then a connected gamepad counts.</summary>
    public bool? UsesSticks { get; set; }

    public static InputPlatform Of(Host host) => host.ServiceOrNew<InputPlatform>();

    public static bool IsMobile => Host.Current is { } host && (Of(host).UsesSticks ?? host.Input.HasPlayersGamepad);
}

public interface IInputSettings
{
    bool CurrentMobilePlatform { get; }

    /// <summary>Sticks are used.</summary>
    bool InputMobilePlatform { get; }
}

public sealed class InputSettings(bool currentMobilePlatform, bool inputMobilePlatform) : IInputSettings
{
    public bool CurrentMobilePlatform => currentMobilePlatform;
    public bool InputMobilePlatform => inputMobilePlatform;
}

/// <summary>Settles at the first question how the player steers.</summary>
public sealed class InputSettingsProvider : AssetRecord
{
    IInputSettings? m_InputSettings;

    public bool forceMobileInput;

    public bool IsMobilePlatform => false;
    public bool IsMobile => forceMobileInput || InputPlatform.IsMobile;

    public IInputSettings GetInputSettings() => m_InputSettings ??= new InputSettings(IsMobilePlatform, IsMobile);
}
