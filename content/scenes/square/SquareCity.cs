using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>A town's city in which characters of the scene's own can walk among the others.</summary>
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
}
