namespace Streethaul.Driving;

/// <summary>Converts both legs of the job's route to scene coordinates and starts the mission.</summary>
public sealed class MissionVisualization : PreparedPlayerBehavior
{
    public MissionVisualization() => playerBehavior = ePlayerBehaviors.MissionVisualization;

    /// <summary>The first call starts the mission, even if it turns this behaviour off.</summary>
    protected override bool PreparesWhenOff => true;

    protected override void Prepare()
    {
        var cache = Game.Instance.Player.playerCacheData;
        var simulation = Game.Instance.simulationOperations;
        cache.routeWorld_spawnToPickup = simulation.Simulation_TranslateCoordinatesToWorld(cache.route_spawnToPickup);
        cache.routeWorld_pickupToDestination = simulation.Simulation_TranslateCoordinatesToWorld(cache.route_pickupToDestination);
        MissionVisualizationManager.instance?.VisualizeMission(
            cache.routeWorld_spawnToPickup, cache.routeWorld_pickupToDestination, cache.missionTimeRemaining);
    }
}
