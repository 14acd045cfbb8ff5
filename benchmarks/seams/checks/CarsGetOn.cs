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
    const float Drives = 0.5f; // metres a second
    const double Patience = 120; // seconds

    /// <summary>Once nobody stands ahead any more, or the first of its queue has no reason to stand any more.</summary>
    const double SecondsToSetOut = 10;

    /// <summary>
    /// Seconds for which the first of a queue may stand at a light, or until its turn comes to enter or leave a full car park.
    /// </summary>
    const double LongestLight = 60, LongestTurn = 300;
    const TrafficIdleState HasNoTurn = TrafficIdleState.WaitForEnterArea | TrafficIdleState.WaitForExitArea;
    const TrafficIdleState Reasons = TrafficIdleState.Parking | TrafficIdleState.UserCreated | TrafficIdleState.PathComplete;

    readonly Dictionary<Entity, (Vector3 Anchor, double Since)> tracks = [];

    /// <summary>When each car last waited for its turn to enter or leave a car park.</summary>
    readonly Dictionary<Entity, double> lastWithoutTurn = [];

    /// <summary>When the first of each car's queue last had a reason to stand.</summary>
    readonly Dictionary<Entity, double> lastHeld = [];

    /// <summary>When each car last waited for another.</summary>
    readonly Dictionary<Entity, double> lastBehind = [];

    public override void Look(SeamsTown town, Faults faults)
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
                faults.Add("a car gets no further for two minutes", car, Describe(town.Entities, queue));
        }
    }

    /// <summary>A queue whose first car has only just stopped goes on soon.</summary>
    bool StandsForGood(SeamsTown town, Entity car)
    {
        // Whoever gets his turn at last needs a moment to set out.
        var hadNoTurn = lastWithoutTurn.TryGetValue(car, out var last) && town.Seconds - last < LongestLight;
        return tracks.TryGetValue(car, out var track) && town.Seconds - track.Since > (hadNoTurn ? LongestTurn : LongestLight);
    }

    /// <summary>Cars behind one that drives get on soon. If it only drives to and fro, its own track shows that.</summary>
    static bool IsDriving(EntityManager entities, Entity car) =>
        entities.TryRead(car, out SpeedComponent speed) && speed.ValueAbs > Drives;

    static bool HasReason(SeamsTown town, Entity car) =>
        !town.Entities.TryRead(car, out TrafficStateComponent state)
        || state.HasIdleState(Reasons)
        || !town.Entities.IsEnabled<HasDriverTag>(car)
        || IsHeldByGame(town.Entities, car);

    /// <summary>That is a reason for it to stand, but not for those behind it.</summary>
    static bool IsParked(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrafficStateComponent state)
        && state.HasIdleState(TrafficIdleState.Parking)
        && !entities.IsEnabled<HasDriverTag>(car);

    /// <summary>Somebody on foot, such as the player, stands before it, or the car that he has left in the street.</summary>
    static bool IsHeldByGame(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrafficNpcObstacleComponent people) && people.HasObstacle
        || entities.TryRead(car, out TrafficRaycastObstacleComponent cast)
            && cast.HasObstacle
            && entities.Exists(cast.ObstacleEntity)
            && !SeamsTown.IsTraffic(entities, cast.ObstacleEntity);

    /// <summary>Whoever waits for whom, down to the first one or round a ring.</summary>
    static List<Entity> QueueAhead(EntityManager entities, Entity car)
    {
        var queue = new List<Entity>();
        for (; entities.Exists(car) && !queue.Contains(car); car = VehicleOf(entities, AheadOf(entities, car)))
            queue.Add(car);
        return queue;
    }

    /// <summary>Whoever waits for a trailer, or a piece of a long vehicle, waits for the one that leads it.</summary>
    static Entity VehicleOf(EntityManager entities, Entity ahead) =>
        entities.TryRead(ahead, out TrailerDataComponent part) && entities.Exists(part.Owner) ? part.Owner : ahead;

    /// <summary>
    /// Some only see the car ahead with their casts. Whoever has no turn isn't held up by anybody, and looks at nobody anew.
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
