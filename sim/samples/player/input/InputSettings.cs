namespace Streethaul.Sim.Samples;

/// <summary>Tells whether the player uses sticks: those of a gamepad, or the on-screen joysticks of a touch screen.</summary>
public sealed class InputPlatform
{
    /// <summary>True for sticks, false for mouse and keyboard. While it is null, a connected gamepad means sticks.</summary>
    public bool? UsesSticks { get; set; }

    public static InputPlatform Of(Host host) => host.ServiceOrNew<InputPlatform>();

    public static bool IsMobile => Host.Current is { } host && (Of(host).UsesSticks ?? host.Input.HasPlayersGamepad);
}

public interface IInputSettings
{
    bool CurrentMobilePlatform { get; }

    /// <summary>Whether the player uses sticks.</summary>
    bool InputMobilePlatform { get; }
}

public sealed class InputSettings(bool currentMobilePlatform, bool inputMobilePlatform) : IInputSettings
{
    public bool CurrentMobilePlatform => currentMobilePlatform;
    public bool InputMobilePlatform => inputMobilePlatform;
}

/// <summary>Determines the player's input device when it is first asked, and keeps the answer.</summary>
public sealed class InputSettingsProvider : AssetRecord
{
    IInputSettings? m_InputSettings;

    public bool forceMobileInput;

    public bool IsMobilePlatform => false;
    public bool IsMobile => forceMobileInput || InputPlatform.IsMobile;

    public IInputSettings GetInputSettings() => m_InputSettings ??= new InputSettings(IsMobilePlatform, IsMobile);
}
