using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Finds the cars that bullets have hit, by the cars' bounds and without the physics.</summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
public sealed class TrafficBulletCollisionSystem : BulletHitSystemBase
{
    /// <summary>A bullet that passes this many metres above or below a car still hits it.</summary>
    const float YBorderOffset = 1;

    MultiMap<int, CarHashEntityComponent> cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        cars = Entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap!;
        base.OnUpdate();
    }

    protected override Entity FindTarget(in LocalTransform bullet, FactionType shooter, float flySpeed)
    {
        foreach (var key in HashMapHelper.GetHashMapPosition9Cells(bullet.Position.Flat()))
            foreach (ref readonly var car in cars[key])
                if (CanHit(shooter, car.FactionType) && IsInside(bullet.Position, car))
                    return car.Entity;
        return Entity.Null;
    }

    static bool IsInside(Vector3 point, in CarHashEntityComponent car) =>
        point.Y >= car.Position.Y - YBorderOffset && point.Y <= car.Position.Y + 2 * car.BoundsExtents.Y + YBorderOffset
        && Vector3.Distance(point.Flat(), car.Position.Flat()) < 1.2f * car.BoundsExtents.Z
        && VectorExtensions.PointInRectangle3D(new ObstacleSquare(car.Position.Flat(), car.Rotation, car.BoundsExtents).Square, point);
}
