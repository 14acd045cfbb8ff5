namespace Streethaul.Sim.Traffic;

/// <summary>Finds the obstacles for which cars have to cast because the road graph doesn't show them.</summary>
static class TrafficRaycastObstacleTargetQueryProvider
{
    /// <summary>
    /// Returns null if cars don't look for such obstacles. Cars that have collided count, too, unless avoidance is on and lets them back
    /// off.
    /// </summary>
    internal static Query? GetTargetQuery(EntityManager entities, TrafficGeneralSettingsReference trafficGeneralSettingsReference,
        DetectObstacleMode trafficDetectObstacleMode, out bool hasCustomTargets)
    {
        hasCustomTargets = trafficDetectObstacleMode == DetectObstacleMode.Hybrid;
        if (!hasCustomTargets)
            return null;
        var targets = entities.Query().All<LocalToWorld>();
        return trafficGeneralSettingsReference.Config.AvoidanceSupport
            ? targets.All<TrafficCustomRaycastTargetTag>()
            : targets.Any<TrafficCustomRaycastTargetTag, TrafficCollidedTag>();
    }
}
