using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves the sticks of a virtual gamepad, so that controls on the screen work like a real one.</summary>
public sealed class VirtualGamepadManager : SceneComponent
{
    Gamepad? gamepad;

    public static VirtualGamepadManager? instance =>
        Host.Current?.Service<VirtualGamepadManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);
    protected override void FirstFrame() => gamepad = Host.Input.Software;
    protected override void Removed() => Log.Info("Destroying virtual gamepad");

    public void SimulateLeftStick(Vector2 direction)
    {
        if (gamepad is not null)
            gamepad.LeftStick = direction;
    }

    public void SimulateRighttStick(Vector2 direction)
    {
        if (gamepad is not null)
            gamepad.RightStick = direction;
    }
}
