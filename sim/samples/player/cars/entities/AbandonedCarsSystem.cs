using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Gives cars that the player has left on the road back to the traffic, when he has gone away. Without a driver, such a car would block the
/// road for good.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class AbandonedCarsSystem : EntitySystem
{
    /// <summary>A car is kept while the player is nearer than this, in metres.</summary>
    const float NearbyDistance = 8;

    readonly record struct AbandonedCar(Entity Entity, int Model, LocalTransform Pose, int Health);

    readonly ObstructingCars obstructingCars = new();

    /// <summary>
    /// The cars that are being removed. The traffic's car is spawned afterwards, so that two cars never stand in one place.
    /// </summary>
    readonly List<AbandonedCar> removedCars = [];
    IntervalTimer interval = new(seconds: 0.5);
    Query drivers = null!, players = null!;

    protected override void OnCreate()
    {
        drivers = Entities.Query().All<TrafficTag, HasDriverTag, TrafficRaycastObstacleComponent>();
        players = Entities.Query().All<PlayerTag, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        for (int i = removedCars.Count - 1; i >= 0; i--)
            if (!Entities.Exists(removedCars[i].Entity))
            {
                SpawnDrivenCar(removedCars[i]);
                removedCars.RemoveAt(i);
            }
        if (!interval.IsDue(World.Time.ElapsedTime))
            return;
        FindObstructingCars();
        foreach (Entity car in obstructingCars.FindOverdue(World.Time.ElapsedTime))
            if (!IsPlayerNear(car))
                RemoveCar(car);
    }

    void FindObstructingCars()
    {
        foreach (Chunk chunk in drivers)
        {
            var casts = chunk.Read<TrafficRaycastObstacleComponent>();
            foreach (int i in chunk)
                if (casts[i].HasObstacle && IsAbandoned(casts[i].ObstacleEntity))
                    obstructingCars.Add(casts[i].ObstacleEntity);
        }
    }

    /// <summary>
    /// Whether the player has left this car. Wrecks aren't included, because <see cref="TrafficPoolSystem"/> removes them.
    /// </summary>
    bool IsAbandoned(Entity car) =>
        Entities.TryRead(car, out CarTypeComponent type)
        && type.CarType == CarType.Player
        && Entities.Has<PooledEventTag>(car)
        && !Entities.IsEnabled<PooledEventTag>(car)
        && !Entities.Has<PlayerTag>(car)
        && !Entities.IsEnabled<HasDriverTag>(car)
        && !(Entities.TryRead(car, out HealthComponent health) && health.Value <= 0);

    bool IsPlayerNear(Entity car)
    {
        Vector3 position = Entities.Read<LocalTransform>(car).Position;
        foreach (Entity player in players.ToArray())
            if (Vector3.Distance(Entities.Read<LocalTransform>(player).Position, position) < NearbyDistance)
                return true;
        return false;
    }

    void RemoveCar(Entity car)
    {
        Entities.TryRead(car, out HealthComponent health);
        int model = Entities.Read<CarModelComponent>(car).Value;
        removedCars.Add(new AbandonedCar(car, model, Entities.Read<LocalTransform>(car), health.Value));
        PoolEntityUtils.DestroyEntity(Entities, car);
    }

    void SpawnDrivenCar(in AbandonedCar car) => World.GetOrCreate<TrafficSpawnerSystem>().Spawn(
        car.Model,
        car.Pose.Position,
        car.Pose.Rotation,
        Vector3.Zero,
        car.Health,
        hasDriver: true,
        hasStoppingEngine: false);
}
