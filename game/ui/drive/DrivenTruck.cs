namespace Streethaul.Ui;

/// <summary>The truck that the drive's screens show and set up.</summary>
public sealed class DrivenTruck(Host host)
{
    PalloweCarController? truck;

    /// <summary>None outside the drive.</summary>
    public PalloweCarController? Current => truck.Exists() ? truck : null;

    /// <summary>Looks through all scenes: not for every frame.</summary>
    public void Find() => truck = host.FindAll<PalloweCarController>().FirstOrDefault();

    /// <summary>The hub asks for gears at every start of a drive; a player who wants two pedals gets them afterwards.</summary>
    public void ApplyGearbox()
    {
        Find();
        // The automatic player shifts: it stands on the brake, which would send a truck with two pedals backwards.
        var isAutomatic = MachineSettings.Of(host).HasAutomaticGearbox && !PilotOrder.Of(host).IsOn;
        if (Current is { } found)
            found.UseSimpleControlls = isAutomatic;
        var controls = DriveControls.Of(host);
        controls.Actions.Set = isAutomatic ? controls.Simple : controls.Advanced;
    }
}
