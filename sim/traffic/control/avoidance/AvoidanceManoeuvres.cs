using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// The steps of which driving round an obstacle consists. Most request a move, or change the car's <see cref="TrafficAvoidanceComponent"/>.
/// </summary>
readonly struct AvoidanceManoeuvres
{
    /// <summary>A car on the oncoming lane counts as ahead if the cosine of the angle to it is larger than this.</summary>
    const float AheadCosine = 0.1f;

    internal required EntityManager Entities { get; init; }
    internal required TrafficAvoidanceEventPlaybackSystem.Singleton Events { get; init; }
    internal required PathGraphSystem.Singleton Graph { get; init; }
    internal required CarHashMap Cars { get; init; }
    internal required TrafficCollisionConfig Config { get; init; }
    internal required float CurrentTimestamp { get; init; }

    internal void ResetTimings(ref TrafficAvoidanceComponent avoidance, in LocalTransform transform, bool force) =>
        StuckWatch.Start(ref avoidance.SavedTimestamp, ref avoidance.SavedPosition, transform.Position, CurrentTimestamp, force);

    /// <summary>For a short time, the car doesn't count as stuck.</summary>
    internal void IgnoreCollisionAvoidance(ref TrafficAvoidanceComponent avoidance) =>
        avoidance.NextTime = CurrentTimestamp + Config.PostActivationDelay;

    internal void RemoveAvoidance(Chunk chunk, int i, ref TrafficAvoidanceComponent avoidance, bool setDefault)
    {
        chunk.SetEnabled<TrafficCustomRaycastTargetTag>(i, false);
        chunk.SetEnabled<TrafficAvoidanceTag>(i, false);

        // A car that backs up for another one ignores obstacles. If it gets stuck meanwhile, only this line makes it see obstacles again.
        chunk.Write<TrafficObstacleComponent>()[i].IgnoreType = IgnoreType.None;
        avoidance.PreviousState = AvoidanceState.Default;
        if (setDefault)
            avoidance.State = AvoidanceState.Default;
        Events.RemoveEventTag(chunk.Entities[i]);
    }

    internal void SetAvoidanceCorner(Entity car, ref TrafficAvoidanceComponent avoidance, Vector3 dirToCorner, Vector3 point)
    {
        Events.AddEvent(AvoidanceEvents.Corner(car, point, Config));
        avoidance.Dst = point;
        avoidance.AvoidanceDir = dirToCorner;
        avoidance.Flags &= ~AvoidanceFlags.IsBesideObstacle;
    }

    internal void SetReverse(Entity car, in LocalTransform transform, in BoundsComponent bounds) =>
        Events.AddEvent(AvoidanceEvents.StuckReverse(car, transform, bounds, Config));

    /// <summary>Sends the car back onto its lane a few metres past a point, or onto the next path if its own ends before that.</summary>
    internal void SetResumeTarget(
        Entity car,
        ref TrafficAvoidanceComponent avoidance,
        in TrafficPathComponent path,
        in TrafficDestinationComponent destination,
        Vector3 fromPoint)
    {
        var target = Graph.GetPositionOnRoad(path.CurrentGlobalPathIndex, fromPoint, Config.ReturnTargetPathDistance, out var rest);
        if (destination.NextGlobalPathIndex != -1 && target == Graph.GetEndPosition(path.CurrentGlobalPathIndex))
        {
            target = Graph.GetPositionOnRoad(destination.NextGlobalPathIndex, rest);
            avoidance.Flags |= AvoidanceFlags.NextPath;
        }
        Events.AddEvent(AvoidanceEvents.Return(car, target, Config));
    }

    /// <summary>Whether a car is close ahead on the oncoming lane. An index of -1 means that there is no such lane.</summary>
    internal bool HasOppositeObstacle(in LocalTransform transform, int oppositePathIndex)
    {
        if (oppositePathIndex == -1)
            return false;
        foreach (ref readonly var other in Cars[oppositePathIndex])
        {
            var offset = other.Position - transform.Position;
            if (offset.LengthSquared() < Config.OppositeLaneMaxObstacleDistanceSq
                && Vector3.Dot(transform.Forward, offset) > AheadCosine * offset.Length())
                return true;
        }
        return false;
    }
}
