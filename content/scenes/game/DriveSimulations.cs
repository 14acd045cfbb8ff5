/*
 * Creates the simulation object with its manager, and gives the manager either a streaming or a
 * preloaded simulation. Both kinds share the list of player behaviours and begin with the same
 * mission preparation and area centre, but they request tiles differently. The manager also goes
 * to the truck controller and back to the caller, which needs it for the job. The player must be
 * complete beforehand, because the truck is read from it.
 */
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// The two ways to prepare the city for a job: only round the truck while it drives, or along the whole route beforehand.
/// </summary>
static class DriveSimulations
{
    /// <summary>
    /// Each simulation copies this list into its own array. The streaming one appends
    /// TileStreaming, so an entry added here reaches both.
    /// </summary>
    static readonly ePlayerBehaviors[] behaviors =
    [
        ePlayerBehaviors.TrafficLogic,

        // The route must be known before the truck is put on it.
        ePlayerBehaviors.MissionVisualization, ePlayerBehaviors.RouteOrientation,
        ePlayerBehaviors.MissionPOITriggers, ePlayerBehaviors.TruckInputInitialization, ePlayerBehaviors.CameraFunctions,
        ePlayerBehaviors.VisualStateController, ePlayerBehaviors.StreetAnnouncements, ePlayerBehaviors.HUDNotifications,
        ePlayerBehaviors.TruckAudio, ePlayerBehaviors.Wear,
        ePlayerBehaviors.TruckFollowingKillzone, ePlayerBehaviors.ScreenStreak, ePlayerBehaviors.BreakableRoadSide,
    ];

    /// <summary>
    /// Distance from the truck up to which streets get traffic, in metres. Cars and people are removed before they are so far away.
    /// </summary>
    const float TrafficReach = 500;

    /// <summary>
    /// The chosen simulation is built while the manager is being configured, and its components
    /// land on the same object. Without a prepared route the simulation type is left at its
    /// default.
    /// </summary>
    public static SimulationManager Add(Scene scene, PlayerController player, bool isPrepared)
    {
        var o = scene.Create("Simulation");
        var manager = o.Add<SimulationManager>(m =>
        {
            if (isPrepared)
            {
                m.currentSimulationType = SimulationManager.MapSimulationType.PreloadAll;
                m.preloadedSimulation = AddPreloaded(o, player);
            }
            else
                m.streamingSimulation = AddStreaming(o, player);
        });
        DrivePhases.Add(o);
        o.Add<TruckController>(c => c.simulationManager = manager);
        return manager;
    }

    /// <summary>
    /// Prepares only the starting tile, so TileStreaming has to be among the player behaviours to
    /// bring in the rest during the drive.
    /// </summary>
    static Simulation AddStreaming(SceneObject o, PlayerController player)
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
            s.playerBehaviors = [.. behaviors, ePlayerBehaviors.TileStreaming];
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

    /// <summary>
    /// Relies on the truck being the first of the player's required objects, as DrivingPlayer sets
    /// it. Another object put before it would become the centre of the area and of the traffic, and
    /// an empty list would throw.
    /// </summary>
    static SceneObject TruckOf(PlayerController player) => player.playerRequiredSceneObjects[0];

    static SimulatedAreaCentre CentreOf(Scene scene, PlayerController player) => SimulatedAreaCentre.Add(scene, TruckOf(player));

    static Simulation AddPreloaded(SceneObject o, PlayerController player)
    {
        // The work is split into two steps because the second one builds from the tiles that the
        // first one requests.
        PreSimulationBehavior[] loading = [o.Add<MissionPrepare>(), CentreOf(o.Scene, player), o.Add<RequestAllMissionTilesConcurrently>()];
        PreSimulationBehavior[] building =
            [o.Add<VisualizeAllMissionTiles>(), o.Scene.Create("Route bed", o).Add<LayRouteBed>(), o.Add<FullMapTrafficManager>()];
        return o.Add<PreloadedSimulation>(s =>
        {
            s._player = player;
            s.debug_runSimulation = false;
            // TileStreaming is left out, as the mission's tiles are all requested beforehand. The
            // truck still has the PlayerTileStream component, so this list makes the difference.
            s.playerBehaviors = [.. behaviors];
            s._preSimulationBehaviorsStepOne = loading;
            s._preSimulationBehaviorsStepTwo = building;
        });
    }
}
