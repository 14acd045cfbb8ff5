namespace Streethaul.Sim.Traffic;

/// <summary>
/// Decides which cars go first, and which ones let them. A car has only one such right: it either goes itself, or lets another one pass.
/// Each right has to be granted again before its time is over. So no car waits for good if nobody needs that any more.
/// </summary>
public sealed class RightsToGo(EntityManager entities)
{
    readonly List<Entity> holders = [];

    /// <summary>Whether the car goes first in a blocked street.</summary>
    internal bool GoesFirst(Entity car) => Of(car).Closeness == Closeness.Touching;

    /// <summary>Returns null if the car lets nobody pass.</summary>
    internal Entity WhomItLetsPass(Entity car) => Of(car).Goes is var goes && goes != car ? goes : Entity.Null;

    /// <summary>The car goes. If it already does, and may come closer to others than this, that stays.</summary>
    internal void Go(Entity car, RightToGoReason reason, Closeness closeness, float until, bool passesPeople = false)
    {
        if (closeness == Closeness.Touching || !GoesFirst(car))
            Grant(
                car,
                new RightToGoComponent
                {
                    Goes = car,
                    Reason = reason,
                    Closeness = closeness,
                    Until = until,
                    PassesPeople = passesPeople,
                });
    }

    /// <summary>The car waits until the other one has passed, unless it goes first itself.</summary>
    internal void LetPass(Entity car, Entity goes, RightToGoReason reason, float until)
    {
        if (Of(car).Goes != car)
            Grant(car, new RightToGoComponent { Goes = goes, Reason = reason, Until = until });
    }

    /// <summary>The car no longer goes first.</summary>
    internal void Stop(Entity car)
    {
        if (Of(car).Goes == car)
            Grant(car, default);
    }

    /// <summary>Ends the rights whose time is over, and those to let cars pass that are gone.</summary>
    internal void EndOld(float now)
    {
        for (var i = holders.Count - 1; i >= 0; i--)
        {
            var right = Of(holders[i]);
            if (now < right.Until && entities.Exists(right.Goes))
                continue;
            Grant(holders[i], default);
            holders.RemoveAt(i);
        }
    }

    RightToGoComponent Of(Entity car) => entities.TryRead(car, out RightToGoComponent right) ? right : default;

    void Grant(Entity car, in RightToGoComponent right)
    {
        if (!entities.Has<RightToGoComponent>(car))
            return;
        if (!holders.Contains(car))
            holders.Add(car);
        ref var granted = ref entities.Write<RightToGoComponent>(car);
        // What a car drives past would stop it if its casts counted.
        var passes = right.Closeness == Closeness.UpToOthers;
        if (passes != (granted.Closeness == Closeness.UpToOthers) && entities.Has<TrafficRaycastObstacleComponent>(car))
            entities.Write<TrafficRaycastObstacleComponent>(car).IgnoreTarget = passes;
        granted = right;
    }
}
