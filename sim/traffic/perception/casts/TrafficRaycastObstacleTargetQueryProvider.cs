namespace Streethaul.Sim.Traffic;

/// <summary>Tells what cars have to look for with casts, because the road graph doesn't show it.</summary>
static class TrafficRaycastObstacleTargetQueryProvider
{
    /// <summary>Null if there is nothing of the kind. Only with avoidance do cars that have collided get a tag of their own.</summary>
    internal static Query? GetTargetQuery(EntityManager entities, TrafficGeneralSettingsReference trafficGeneralSettingsReference,
        DetectObstacleMode trafficDetectObstacleMode, out bool hasCustomTargets)
    {
        hasCustomTargets = trafficDetectObstacleMode == DetectObstacleMode.Hybrid;
        if (!hasCustomTargets)
            return null;
        Query targets = entities.Query().All<LocalToWorld>();
        return trafficGeneralSettingsReference.Config.AvoidanceSupport
            ? targets.All<TrafficCustomRaycastTargetTag>()
            : targets.Any<TrafficCustomRaycastTargetTag, TrafficCollidedTag>();
    }
}
