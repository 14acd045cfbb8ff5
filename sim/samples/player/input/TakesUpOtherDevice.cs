using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// When the player takes up another device, switches the on-screen sticks on or off, and lets the crosshair follow that device.
/// </summary>
public sealed class TakesUpOtherDevice : SceneComponent
{
    bool? wasOnSticks;

    public GameplayUIInstaller Installer = null!;

    protected override void EachFrame()
    {
        var isOnSticks = Host.Input.IsOnSticks;
        var entities = DefaultWorldHolder.Of(Host).Entities;
        if (wasOnSticks == isOnSticks || !entities.HasSingleton<PlayerTargetSettingsReference>())
            return;
        wasOnSticks = isOnSticks;
        Installer.joystickManager?.SwitchEnabledState(isOnSticks);
        entities.Singleton<PlayerTargetSettingsReference>().Config = Installer.AimSettingsFor(isOnSticks);
    }
}
