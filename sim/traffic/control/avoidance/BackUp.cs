using static Streethaul.Sim.Traffic.TrafficAvoidanceEventPlaybackSystem;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Makes a car back up, whatever the reason. It gives up any other place to which it was sent, and ignores those in front of it. When it
/// has arrived, or can't back up any farther, it follows its lane again.
/// </summary>
static class BackUp
{
    internal static void Begin(EntityManager entities, in AvoidanceEventData move, BackUpReason reason) => Begin(
        entities.Singleton<Singleton>(),
        move,
        reason,
        ref entities.Write<TrafficAvoidanceComponent>(move.Entity),
        ref entities.Write<TrafficObstacleComponent>(move.Entity));

    internal static void Begin(
        Singleton events,
        in AvoidanceEventData move,
        BackUpReason reason,
        ref TrafficAvoidanceComponent avoidance,
        ref TrafficObstacleComponent obstacle)
    {
        avoidance.State = AvoidanceState.CyclicObstacleAvoidance;
        avoidance.BackUpReason = reason;
        obstacle.IgnoreType = reason == BackUpReason.LetsOthersPass ? IgnoreType.Avoidance : IgnoreType.Collision;
        events.AddEvent(move);
    }

    internal static void End(
        Singleton events,
        Entity car,
        ref TrafficAvoidanceComponent avoidance,
        ref TrafficObstacleComponent obstacle)
    {
        avoidance.State = AvoidanceState.Default;
        obstacle.IgnoreType = IgnoreType.None;
        events.RemoveEventTag(car);
    }
}
