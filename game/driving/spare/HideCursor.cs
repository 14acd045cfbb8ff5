namespace Streethaul.Driving;

/// <summary>Hides the mouse pointer and keeps it inside the window.</summary>
public sealed class HideCursor : SceneComponent
{
    protected override void Wake()
    {
        if (Host.Input.Devices is { } devices)
            devices.HoldsMouse = true;
    }
}
