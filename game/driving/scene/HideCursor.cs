namespace Streethaul.Driving;

/// <summary>Hides the pointer and keeps it in the window.</summary>
public sealed class HideCursor : SceneComponent
{
    protected override void Wake()
    {
        if (Host.Input.Devices is { } devices)
            devices.HoldsMouse = true;
    }
}
