using Rolvenn.Utilities;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// The drive: a truck, a job and the city that is built round them. Everything waits for the simulation, which gets the map
/// and then switches the truck on.
/// </summary>
public static class DriveScene
{
    static readonly List<ePlayerBehaviors> behaviors =
    [
        // The way must be known before the truck is put on it.
        ePlayerBehaviors.MissionVisualization, ePlayerBehaviors.RouteOrientation, ePlayerBehaviors.TileStreaming,
        ePlayerBehaviors.MissionPOITriggers, ePlayerBehaviors.TruckInputInitialization, ePlayerBehaviors.CameraFunctions,
        ePlayerBehaviors.VisualStateController, ePlayerBehaviors.StreetAnnouncements, ePlayerBehaviors.TruckAudio, ePlayerBehaviors.Wear,
        ePlayerBehaviors.TruckFollowingKillzone, ePlayerBehaviors.ScreenStreak,
    ];

    public static void Fill(Scene scene)
    {
        var eye = scene.Create("Camera");
        eye.Add<Camera>(c => c.Effects = Game.Instance?.mainRendererData_truck);
        eye.Add<RigFollower>();
        eye.Add<CameraCapture>();
        var truck = scene.Create(PlayerTruck.Template);
        truck.SetActive(false);
        City.Add(scene, truck.Transform);
        CityLight.Add(scene, truck.Transform, TruckShape.CabBox);
        DriveMirrors.Add(truck);
        var player = DrivingPlayer.Add(scene, truck);
        var simulation = AddSimulation(scene, player);
        DriveJob.Add(scene, truck, simulation);
    }

    static SimulationManager AddSimulation(Scene scene, PlayerController player)
    {
        var o = scene.Create("Simulation");
        PreSimulationBehavior[] preparation =
        [
            o.Add<MissionPrepare>(), o.Add<RequestStartingTile>(), scene.Create("Ground", o).Add<GroundSpawning>(g => g.configuration = CityRecords.Look),
        ];
        var streaming = o.Add<StreamingSimulation>(s =>
        {
            (s._player, s.debug_runSimulation, s.playerBehaviors) = (player, false, behaviors);
            s._preSimulationBehaviorsStepOne = preparation;
            s._simulationBehaviors = [scene.Create("Traffic", o).Add<TrafficManager>()];
        });
        var manager = o.Add<SimulationManager>(m => m.streamingSimulation = streaming);
        o.Add<TruckStateManager>(s => s.startingState = TruckState.Entry);
        o.Add<TruckController>(c => c.simulationManager = manager);
        return manager;
    }
}
