using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// What a new line can begin as: places, a bus stop, or like a line that somebody has saved. All lie beside a road along z.
/// </summary>
sealed class ParkingPresets(RoadSegmentCreatorConfig config)
{
    const int UsualPlaces = 6;

    static readonly (string Name, ParkingLineSettings Settings)[] usual =
    [
        ("Places", TownParking.SettingsFor(UsualPlaces, 0)),
        ("Bus stop", TownBusStop.SettingsFor(Vector3.UnitX * TownBusStop.Bay)),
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

    /// <summary>Keeps how the places of a plan lie, whatever road they lie beside.</summary>
    public void Save(ParkingPlan plan, BesideLane road)
    {
        var parking = road.Piece.Parking;
        parking.tempParkingLineSettings.InstallSettings(plan.SettingsBesideAnyRoad(road));
        parking.configName = $"Preset {config.GetParkingConfigNames().Length + 1}";
        road.Piece.SaveParkingConfig();
    }
}
