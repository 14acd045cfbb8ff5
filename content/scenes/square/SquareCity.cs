using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// A town's city in which characters of the scene's own can walk among the others, and parked cars wait for somebody on foot.
/// </summary>
sealed class SquareCity : TownCity
{
    public SquareCity(PedestrianSettingsConfig people)
    {
        People = people;
        PeopleForEachNode = 1;
    }

    protected override CitySettingsInitializerBase AddSettings(SceneObject authored) => authored.Add<CitySettingsSimulationInitializer>(s =>
    {
        SetFeatures(s.Settings);
        s.Settings.RuntimeCustomNpc = true;
    });

    protected override void Author(CityParts parts) =>
        parts.Authored.Get<TrafficParkingConfigAuthoring>()!.Config = new() { ParkingIdleType = ParkingIdleType.WaitForPedestrian };
}
