namespace Streethaul.Ui;

/// <summary>Finds the truck of the drive, for the screens that show its state.</summary>
public sealed class DrivenTruck(Host host)
{
    PalloweCarController? truck;

    /// <summary>The truck, or null outside the drive.</summary>
    public PalloweCarController? Current => truck.Exists() ? truck : null;

    /// <summary>Finds the truck. This searches all scenes, so it must not be called every frame.</summary>
    public void Find() => truck = host.FindAll<PalloweCarController>().FirstOrDefault();

    /// <summary>
    /// Applies the player's choice of gearbox. Must be called after the start of a drive, when the hub has switched the truck to gears.
    /// </summary>
    public void ApplyGearbox()
    {
        Find();
        // The automatic driver needs gears: it holds the brake while it waits, which would make a truck with two pedals reverse.
        var isAutomatic = MachineSettings.Of(host).HasAutomaticGearbox && !PilotSettings.Of(host).IsOn;
        if (Current is { } found)
            found.UseSimpleControlls = isAutomatic;
        var controls = DriveControls.Of(host);
        controls.Actions.Set = isAutomatic ? controls.Simple : controls.Advanced;
    }
}
