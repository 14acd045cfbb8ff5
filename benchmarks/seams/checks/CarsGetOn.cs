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
    const TrafficIdleState Reasons = TrafficIdleState.Parking | TrafficIdleState.UserCreated | TrafficIdleState.PathComplete;

    readonly Dictionary<Entity, (Vector3 Anchor, double Since)> tracks = [];

    public override void Look(SeamsTown town, Faults faults)
    {
        foreach (var car in town.Cars)
        {
            var place = town.PlaceOf(car);
            if (!tracks.TryGetValue(car, out var track) || Vector3.Distance(track.Anchor, place) > Progress || HasReason(town, car))
                tracks[car] = track = (place, town.Seconds);
            if (town.Seconds - track.Since < Patience)
                continue;
            var queue = QueueAhead(town.Entities, car);
            if (!HasReason(town, queue[^1]))
                faults.Add("a car gets no further for two minutes", car, Describe(town.Entities, queue));
        }
    }

    static bool HasReason(SeamsTown town, Entity car) =>
        !town.Entities.TryRead(car, out TrafficStateComponent state)
        || state.HasIdleState(Reasons)
        || !town.Entities.IsEnabled<HasDriverTag>(car);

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
