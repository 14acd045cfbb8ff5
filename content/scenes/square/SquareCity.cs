using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// A city in which characters placed by the scene can join the pedestrians, and parked cars wait until their driver comes back on foot.
/// </summary>
sealed class SquareCity : TownCity
{
    public SquareCity(PedestrianSettingsConfig people)
    {
        People = people;
        PeopleForEachNode = 0.9f;
    }

    protected override CitySettingsInitializerBase AddSettings(SceneObject authored) => authored.Add<CitySettingsSimulationInitializer>(s =>
    {
        SetFeatures(s.Settings);
        s.Settings.RuntimeCustomNpc = true;
    });

    protected override void Author(CityParts parts) =>
        parts.Authored.Get<TrafficParkingConfigAuthoring>()!.Config = TrafficValues.Parking;
}
