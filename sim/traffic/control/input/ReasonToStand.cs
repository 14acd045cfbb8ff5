using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>What keeps a car from driving on, from the strongest to the weakest.</summary>
public enum ReasonKind : byte
{
    None = 0,

    NoDriver = 1,

    /// <summary>The driver doesn't want to drive now: he waits at a light or a stop, is parked, or has no way to go.</summary>
    Idle = 2,

    /// <summary>Another vehicle. <see cref="ReasonToStand.Obstacle"/> says why the car waits for it.</summary>
    Vehicle = 3,
    Person = 4,

    /// <summary>Something that isn't on the road graph, and that the car's casts have hit.</summary>
    Seen = 5,
}

/// <summary>
/// Why a car stands, or is about to: the strongest of its reasons. Throttle and brakes depend on the same reason that reports and tests
/// show.
/// </summary>
/// <param name="Who">The vehicle or thing that causes it. Null if there is none, or if it isn't known.</param>
/// <param name="Obstacle">Why the car waits for another vehicle.</param>
/// <param name="Idle">Why the driver doesn't want to drive.</param>
public readonly record struct ReasonToStand(
    ReasonKind Kind,
    Entity Who = default,
    ObstacleType Obstacle = ObstacleType.Undefined,
    TrafficIdleState Idle = TrafficIdleState.Default)
{
    public static ReasonToStand Of(EntityManager entities, Entity car)
    {
        if (!entities.IsEnabled<HasDriverTag>(car))
            return new ReasonToStand(ReasonKind.NoDriver);
        if (entities.TryRead(car, out TrafficStateComponent state) && state.IsIdle)
            return new ReasonToStand(ReasonKind.Idle, Idle: state.TrafficIdleState);
        entities.TryRead(car, out TrafficObstacleComponent obstacle);
        entities.TryRead(car, out TrafficNpcObstacleComponent person);
        entities.TryRead(car, out TrafficRaycastObstacleComponent cast);
        return Strongest(obstacle, person, cast, entities.Has<TrafficBehaviorComponent>(car));
    }

    /// <param name="heedsAllSeen">Whether the driver also stops for what his casts have hit if he drives round it.</param>
    internal static ReasonToStand Strongest(
        in TrafficObstacleComponent obstacle,
        in TrafficNpcObstacleComponent person,
        in TrafficRaycastObstacleComponent cast,
        bool heedsAllSeen) =>
        obstacle.HasObstacle ? new ReasonToStand(ReasonKind.Vehicle, obstacle.ObstacleEntity, obstacle.ObstacleType)
        : person.HasObstacle ? new ReasonToStand(ReasonKind.Person)
        : cast.HasObstacle && (heedsAllSeen || !cast.IgnoreTarget) ? new ReasonToStand(ReasonKind.Seen, cast.ObstacleEntity)
        : default;

    public override string ToString()
    {
        var who = Who == Entity.Null ? "something" : $"#{Who.Index}";
        return Kind switch
        {
            ReasonKind.NoDriver => "has no driver",
            ReasonKind.Idle => $"idle: {Idle}",
            ReasonKind.Vehicle => $"waits for {who}: {Obstacle}",
            ReasonKind.Person => "waits for a person",
            ReasonKind.Seen => $"waits for {who}, which its casts have hit",
            _ => "free to drive",
        };
    }
}

/// <summary>The same reasons for a chunk of cars that aren't idle.</summary>
readonly ref struct ReasonsToStand(Chunk chunk)
{
    readonly ReadOnlySpan<TrafficObstacleComponent> obstacles = chunk.Read<TrafficObstacleComponent>();
    readonly ReadOnlySpan<TrafficNpcObstacleComponent> people = chunk.Read<TrafficNpcObstacleComponent>();
    readonly ReadOnlySpan<TrafficRaycastObstacleComponent> casts = chunk.Read<TrafficRaycastObstacleComponent>();
    readonly bool heedsAllSeen = chunk.Has<TrafficBehaviorComponent>();

    internal ReasonToStand this[int car] => ReasonToStand.Strongest(
        obstacles.IsEmpty ? default : obstacles[car],
        people.IsEmpty ? default : people[car],
        casts.IsEmpty ? default : casts[car],
        heedsAllSeen);
}
