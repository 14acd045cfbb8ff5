using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>The two ways of getting a city ready for a job: round the truck as it moves, or the whole way beforehand.</summary>
static class DriveSimulations
{
    static readonly ePlayerBehaviors[] always =
    [
        ePlayerBehaviors.TrafficLogic,

        // The way must be known before the truck is put on it.
        ePlayerBehaviors.MissionVisualization, ePlayerBehaviors.RouteOrientation,
        ePlayerBehaviors.MissionPOITriggers, ePlayerBehaviors.TruckInputInitialization, ePlayerBehaviors.CameraFunctions,
        ePlayerBehaviors.VisualStateController, ePlayerBehaviors.StreetAnnouncements, ePlayerBehaviors.HUDNotifications,
        ePlayerBehaviors.TruckAudio, ePlayerBehaviors.Wear,
        ePlayerBehaviors.TruckFollowingKillzone, ePlayerBehaviors.ScreenStreak, ePlayerBehaviors.BreakableRoadSide,
    ];

    /// <summary>Metres. Beyond the distance at which anything of the city lives.</summary>
    const float TrafficReach = 500;

    public static SimulationManager Add(Scene scene, PlayerController player, bool isPrepared)
    {
        var o = scene.Create("Simulation");
        var manager = o.Add<SimulationManager>(m =>
        {
            if (isPrepared)
            {
                m.currentSimulationType = SimulationManager.MapSimulationType.PreloadAll;
                m.preloadedSimulation = Prepared(o, player);
            }
            else
                m.streamingSimulation = Streaming(o, player);
        });
        DrivePhases.Add(o);
        o.Add<TruckController>(c => c.simulationManager = manager);
        return manager;
    }

    static Simulation Streaming(SceneObject o, PlayerController player)
    {
        PreSimulationBehavior[] preparation =
        [
            o.Add<MissionPrepare>(),
            CentreOf(o.Scene, player),
            o.Add<RequestStartingTile>(),
            o.Scene.Create("Ground", o).Add<GroundSpawning>(g => g.configuration = CityRecords.Look),
        ];
        return o.Add<StreamingSimulation>(s =>
        {
            s._player = player;
            s.debug_runSimulation = false;
            s.playerBehaviors = [.. always, ePlayerBehaviors.TileStreaming];
            s._preSimulationBehaviorsStepOne = preparation;
            s._simulationBehaviors =
            [
                o.Scene.Create("Traffic", o).Add<TrafficManager>(t =>
                {
                    t.reach = TrafficReach;
                    t.truck = TruckOf(player).Transform;
                }),
            ];
        });
    }

    static SceneObject TruckOf(PlayerController player) => player.playerRequiredSceneObjects[0];

    static CityCentre CentreOf(Scene scene, PlayerController player) => CityCentre.Add(scene, TruckOf(player));

    static Simulation Prepared(SceneObject o, PlayerController player)
    {
        PreSimulationBehavior[] loading = [o.Add<MissionPrepare>(), CentreOf(o.Scene, player), o.Add<RequestAllMissionTilesConcurrently>()];
        PreSimulationBehavior[] building =
            [o.Add<VisualizeAllMissionTiles>(), o.Scene.Create("Route bed", o).Add<LayRouteBed>(), o.Add<FullMapTrafficManager>()];
        return o.Add<PreloadedSimulation>(s =>
        {
            s._player = player;
            s.debug_runSimulation = false;
            s.playerBehaviors = [.. always];
            s._preSimulationBehaviorsStepOne = loading;
            s._preSimulationBehaviorsStepTwo = building;
        });
    }
}
