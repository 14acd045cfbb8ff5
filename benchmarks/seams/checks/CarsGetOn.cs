using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>No car may stand, or drive back and forth, for two minutes without a reason.</summary>
sealed class CarsGetOn : TownCheck
{
    const float Progress = 5; // metres
    const float Drives = 0.5f; // metres a second
    const double Patience = 120; // seconds

    /// <summary>Time to start after the car ahead has left, or after the first car of the queue has lost its reason to wait.</summary>
    const double SecondsToSetOut = 10;

    /// <summary>
    /// Seconds for which the first car of a queue may wait at a light, and for which it may wait to enter or leave a full car park.
    /// </summary>
    const double LongestLight = 60, LongestTurn = 300;
    const TrafficIdleState HasNoTurn = TrafficIdleState.WaitForEnterArea | TrafficIdleState.WaitForExitArea;
    const TrafficIdleState Reasons = TrafficIdleState.Parking | TrafficIdleState.UserCreated | TrafficIdleState.PathComplete;

    readonly Dictionary<Entity, (Vector3 Anchor, double Since)> tracks = [];

    /// <summary>When each car last waited to enter or leave a car park.</summary>
    readonly Dictionary<Entity, double> lastWithoutTurn = [];

    /// <summary>When the first car of each car's queue last had a reason to wait.</summary>
    readonly Dictionary<Entity, double> lastHeld = [];

    /// <summary>When each car last waited for another one.</summary>
    readonly Dictionary<Entity, double> lastBehind = [];

    public override void Check(SeamsTown town, Faults faults)
    {
        foreach (var car in town.Cars)
        {
            if (town.Entities.Read<TrafficStateComponent>(car).HasIdleState(HasNoTurn))
                lastWithoutTurn[car] = town.Seconds;
            var place = town.PlaceOf(car);
            if (!tracks.TryGetValue(car, out var track) || Vector3.Distance(track.Anchor, place) > Progress || HasReason(town, car))
                tracks[car] = track = (place, town.Seconds);
            var waits = town.Seconds - track.Since;
            if (waits < LongestLight)
                continue;
            var queue = QueueAhead(town.Entities, car);
            if (queue.Count > 1)
                lastBehind[car] = town.Seconds;
            if (queue.Count > 1 && IsParked(town.Entities, queue[^1]))
                faults.AddIfLasts((float)LongestLight, "a car waits for a parked one", car, () => Describe(town.Entities, queue));
            if (HasReason(town, queue[^1]) || queue.Count > 1 && IsDriving(town.Entities, queue[^1]))
                lastHeld[car] = town.Seconds;
            else if (waits >= Patience
                && town.Seconds - lastHeld.GetValueOrDefault(car) > SecondsToSetOut
                && (queue.Count > 1 || town.Seconds - lastBehind.GetValueOrDefault(car) > SecondsToSetOut)
                && (waits > LongestTurn || StandsForGood(town, queue[^1])))
                faults.Add("a car doesn't move on for two minutes", car, Describe(town.Entities, queue));
        }
    }

    /// <summary>A queue whose first car has only just stopped will move on soon.</summary>
    bool StandsForGood(SeamsTown town, Entity car)
    {
        // A car that was just allowed to enter or leave needs a moment to start.
        var hadNoTurn = lastWithoutTurn.TryGetValue(car, out var last) && town.Seconds - last < LongestLight;
        return tracks.TryGetValue(car, out var track) && town.Seconds - track.Since > (hadNoTurn ? LongestTurn : LongestLight);
    }

    /// <summary>Cars behind a moving one will move on soon. A car that only drives back and forth is reported itself.</summary>
    static bool IsDriving(EntityManager entities, Entity car) =>
        entities.TryRead(car, out SpeedComponent speed) && speed.ValueAbs > Drives;

    static bool HasReason(SeamsTown town, Entity car) =>
        !town.Entities.TryRead(car, out TrafficStateComponent state)
        || state.HasIdleState(Reasons)
        || !town.Entities.IsEnabled<HasDriverTag>(car)
        || IsHeldByGame(town.Entities, car);

    /// <summary>Being parked is a reason for this car to stand, but not for the cars behind it.</summary>
    static bool IsParked(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrafficStateComponent state)
        && state.HasIdleState(TrafficIdleState.Parking)
        && !entities.IsEnabled<HasDriverTag>(car);

    /// <summary>Whether a person, such as the player, or the player's abandoned car stands in front of this car.</summary>
    static bool IsHeldByGame(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrafficNpcObstacleComponent people) && people.HasObstacle
        || entities.TryRead(car, out TrafficRaycastObstacleComponent cast)
            && cast.HasObstacle
            && entities.Exists(cast.ObstacleEntity)
            && !SeamsTown.IsTraffic(entities, cast.ObstacleEntity);

    /// <summary>Follows the cars that wait for each other, to the first one or round a ring.</summary>
    static List<Entity> QueueAhead(EntityManager entities, Entity car)
    {
        var queue = new List<Entity>();
        for (; entities.Exists(car) && !queue.Contains(car); car = VehicleOf(entities, AheadOf(entities, car)))
            queue.Add(car);
        return queue;
    }

    /// <summary>Returns the leading vehicle if a car waits for a trailer, or for a piece of a long vehicle.</summary>
    static Entity VehicleOf(EntityManager entities, Entity ahead) =>
        entities.TryRead(ahead, out TrailerDataComponent part) && entities.Exists(part.Owner) ? part.Owner : ahead;

    /// <summary>
    /// Some cars only detect the one ahead with their casts. A car that waits to enter or leave a car park isn't stopped by others.
    /// </summary>
    static Entity AheadOf(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrafficStateComponent state) && state.HasIdleState(HasNoTurn) ? Entity.Null
        : entities.TryRead(car, out TrafficObstacleComponent ahead) && ahead.HasObstacle ? ahead.ObstacleEntity
        : entities.TryRead(car, out TrafficRaycastObstacleComponent cast) && cast.HasObstacle ? cast.ObstacleEntity
        : Entity.Null;

    static string Describe(EntityManager entities, List<Entity> queue)
    {
        if (queue.Count == 1)
            return "";
        var end = queue.Contains(AheadOf(entities, queue[^1])) ? "a ring" : EntityText.Of(entities, queue[^1]);
        return $"{Faults.Indent}waits for {string.Join(" for ", queue.Skip(1).Select(static car => $"#{car.Index}"))}, {end}";
    }
}
