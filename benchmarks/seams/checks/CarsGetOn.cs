using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>No car stands, or drives to and fro, for two minutes without a reason.</summary>
sealed class CarsGetOn : TownCheck
{
    const float Progress = 5; // metres
    const double Patience = 120; // seconds

    /// <summary>
    /// Seconds for which the first of a queue may stand at a light, or until its turn comes to enter or leave a full car park.
    /// </summary>
    const double LongestLight = 60, LongestTurn = 300;
    const TrafficIdleState HasNoTurn = TrafficIdleState.WaitForEnterArea | TrafficIdleState.WaitForExitArea;
    const TrafficIdleState Reasons = TrafficIdleState.Parking | TrafficIdleState.UserCreated | TrafficIdleState.PathComplete;

    readonly Dictionary<Entity, (Vector3 Anchor, double Since)> tracks = [];

    public override void Look(SeamsTown town, Faults faults)
    {
        foreach (var car in town.Cars)
        {
            var place = town.PlaceOf(car);
            if (!tracks.TryGetValue(car, out var track) || Vector3.Distance(track.Anchor, place) > Progress || HasReason(town, car))
                tracks[car] = track = (place, town.Seconds);
            var waits = town.Seconds - track.Since;
            if (waits < Patience)
                continue;
            var queue = QueueAhead(town.Entities, car);
            if (!HasReason(town, queue[^1]) && (waits > LongestTurn || StandsForGood(town, queue[^1])))
                faults.Add("a car gets no further for two minutes", car, Describe(town.Entities, queue));
        }
    }

    /// <summary>A queue whose first car has only just stopped goes on soon.</summary>
    bool StandsForGood(SeamsTown town, Entity car)
    {
        var hasNoTurn = town.Entities.TryRead(car, out TrafficStateComponent state) && state.HasIdleState(HasNoTurn);
        return tracks.TryGetValue(car, out var track) && town.Seconds - track.Since > (hasNoTurn ? LongestTurn : LongestLight);
    }

    static bool HasReason(SeamsTown town, Entity car) =>
        !town.Entities.TryRead(car, out TrafficStateComponent state)
        || state.HasIdleState(Reasons)
        || !town.Entities.IsEnabled<HasDriverTag>(car)
        || IsHeldByGame(town.Entities, car);

    /// <summary>Somebody on foot, such as the player, stands before it, or the car that he has left in the street.</summary>
    static bool IsHeldByGame(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrafficNpcObstacleComponent people) && people.HasObstacle
        || entities.TryRead(car, out TrafficRaycastObstacleComponent cast)
            && cast.HasObstacle
            && entities.Exists(cast.ObstacleEntity)
            && !entities.Has<TrafficStateComponent>(cast.ObstacleEntity);

    /// <summary>Whoever waits for whom, down to the first one or round a ring.</summary>
    static List<Entity> QueueAhead(EntityManager entities, Entity car)
    {
        var queue = new List<Entity>();
        for (; entities.Exists(car) && !queue.Contains(car); car = AheadOf(entities, car))
            queue.Add(car);
        return queue;
    }

    static Entity AheadOf(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrafficObstacleComponent ahead) && ahead.HasObstacle ? ahead.ObstacleEntity : Entity.Null;

    static string Describe(EntityManager entities, List<Entity> queue)
    {
        if (queue.Count == 1)
            return "";
        var end = queue.Contains(AheadOf(entities, queue[^1])) ? "a ring" : EntityText.Of(entities, queue[^1]);
        return $"{Faults.Indent}waits for {string.Join(" for ", queue.Skip(1).Select(static car => $"#{car.Index}"))}, {end}";
    }
}
