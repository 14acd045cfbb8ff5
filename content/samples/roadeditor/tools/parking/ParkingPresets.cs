using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// The presets for new rows: parking places, a bus stop, and those that the user has saved. All are for a road that leads along z.
/// </summary>
sealed class ParkingPresets(RoadSegmentCreatorConfig config)
{
    const int UsualPlaces = 6;

    static readonly (string Name, ParkingLineSettings Settings)[] usual =
    [
        ("Places", TownParking.SettingsFor(UsualPlaces, 0)),
        ("Bus stop", TownBusStop.SettingsFor(Vector3.UnitX * TownBusStop.BayOffset)),
    ];

    int chosen;

    public ParkingLineSettings Chosen => chosen < usual.Length ? usual[chosen].Settings
        : config.GetParkingLineConfig?.ParkingLineSettings ?? usual[0].Settings;

    public IEnumerable<ToolButton> ButtonsFor(Func<bool> canPress) => usual.Select(static preset => preset.Name)
        .Concat(config.GetParkingConfigNames())
        .Select((name, i) => new ToolButton(name, () => Choose(i), IsOn: () => chosen == i, CanPress: canPress));

    void Choose(int preset)
    {
        chosen = preset;
        config.SelectedParkingPresetIndex = Math.Max(preset - usual.Length, 0);
    }

    /// <summary>Saves the settings of a plan as a preset that fits beside any road.</summary>
    public void Save(ParkingPlan plan, BesideLane road)
    {
        var parking = road.Piece.Parking;
        parking.tempParkingLineSettings.InstallSettings(plan.SettingsBesideAnyRoad(road));
        parking.configName = $"Preset {config.GetParkingConfigNames().Length + 1}";
        road.Piece.SaveParkingConfig();
    }
}
