using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Gives cars back to the traffic that the player has left in its way, once he has gone. Such a car
/// belongs to nobody, and the town would wait behind it for good.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class CarsLeftInTheWaySystem : EntitySystem
{
    /// <summary>Metres within which the player may still want it.</summary>
    const float Beside = 8;

    readonly record struct LeftCar(Entity Entity, int Model, LocalTransform Pose, int Health);

    readonly CarsInTheWay inTheWay = new();

    /// <summary>They are removed first, so that no two cars stand in one place.</summary>
    readonly List<LeftCar> leaving = [];
    NowAndThen looks = new(seconds: 0.5);
    Query drivers = null!, players = null!;

    protected override void OnCreate()
    {
        drivers = Entities.Query().All<TrafficTag, HasDriverTag, TrafficRaycastObstacleComponent>();
        players = Entities.Query().All<PlayerTag, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        for (int i = leaving.Count - 1; i >= 0; i--)
            if (!Entities.Exists(leaving[i].Entity))
            {
                DriveOn(leaving[i]);
                leaving.RemoveAt(i);
            }
        if (!looks.IsDue(World.Time.ElapsedTime))
            return;
        FindThoseInTheWay();
        foreach (Entity car in inTheWay.FindOverdue(World.Time.ElapsedTime))
            if (!IsPlayerBeside(car))
                TakeAway(car);
    }

    void FindThoseInTheWay()
    {
        foreach (Chunk chunk in drivers)
        {
            var casts = chunk.Read<TrafficRaycastObstacleComponent>();
            foreach (int i in chunk)
                if (casts[i].HasObstacle && IsLeft(casts[i].ObstacleEntity))
                    inTheWay.Add(casts[i].ObstacleEntity);
        }
    }

    /// <summary>By the player, who has made it his own before. Wrecks are taken away by others.</summary>
    bool IsLeft(Entity car) =>
        Entities.TryRead(car, out CarTypeComponent type)
        && type.CarType == CarType.Player
        && Entities.Has<PooledEventTag>(car)
        && !Entities.IsEnabled<PooledEventTag>(car)
        && !Entities.Has<PlayerTag>(car)
        && !Entities.IsEnabled<HasDriverTag>(car)
        && !(Entities.TryRead(car, out HealthComponent health) && health.Value <= 0);

    bool IsPlayerBeside(Entity car)
    {
        Vector3 place = Entities.Read<LocalTransform>(car).Position;
        foreach (Entity player in players.ToArray())
            if (Vector3.Distance(Entities.Read<LocalTransform>(player).Position, place) < Beside)
                return true;
        return false;
    }

    void TakeAway(Entity car)
    {
        Entities.TryRead(car, out HealthComponent health);
        leaving.Add(new LeftCar(car, Entities.Read<CarModelComponent>(car).Value, Entities.Read<LocalTransform>(car), health.Value));
        PoolEntityUtils.DestroyEntity(Entities, car);
    }

    void DriveOn(in LeftCar car) => World.GetOrCreate<TrafficSpawnerSystem>().Spawn(
        car.Model,
        car.Pose.Position,
        car.Pose.Rotation,
        Vector3.Zero,
        car.Health,
        hasDriver: true,
        hasStoppingEngine: false);
}
