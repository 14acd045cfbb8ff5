namespace Streethaul.Ui;

/// <summary>
/// Makes the touch areas more or less visible, by the settings and by what the player drives with. They work even while invisible.
/// </summary>
public sealed class TouchAreaLook(PressArea[] areas)
{
    const float Normal = 0.45f, Faint = 0.15f, Full = 1, PerSecond = 4;

    public void Update(Host host, float seconds)
    {
        var settings = MachineSettings.Of(host);
        foreach (var area in areas)
        {
            if (area.Rect.Object.Get<CanvasGroup>() is not { } group)
                continue;
            var wanted = Wanted(host, area, settings.Pedals);
            group.Alpha += Math.Clamp(wanted - group.Alpha, -seconds * PerSecond, seconds * PerSecond);
        }
    }

    static float Wanted(Host host, PressArea area, PedalDisplay display)
    {
        if (display == PedalDisplay.Hidden)
            return 0;
        var isUsed = area.IsHeld
            || host.Input.Mouse.IsPresent && host.Input.LastUsed == InputDeviceKind.Mouse && area.Rect.Contains(host.Input.Mouse.Position);
        if (isUsed)
            return Full;
        var drivesWithoutThem = host.Input.LastUsed is InputDeviceKind.Keyboard or InputDeviceKind.Gamepad;
        return drivesWithoutThem && display == PedalDisplay.Auto ? Faint : Normal;
    }
}
