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

    /// <summary>Also finds a car that has overturned.</summary>
    static bool IsInside(Vector3 point, in CarHashEntityComponent car)
    {
        if (Vector3.Distance(point.Flat(), car.Position.Flat()) >= 1.2f * car.BoundsExtents.Z)
            return false;
        // In the car's own space, the vertical line through the bullet has to meet the box round the car.
        var turn = Quaternion.Conjugate(car.Rotation);
        var middle = Vector3.Transform(point - car.Position, turn) - Vector3.UnitY * car.BoundsExtents.Y;
        var up = Vector3.Transform(Vector3.UnitY, turn);
        float from = -YBorderOffset, to = YBorderOffset;
        for (var axis = 0; axis < 3; axis++)
        {
            // Where the line runs along this side, both are infinite; the line misses the box if they have the same sign.
            var one = (-car.BoundsExtents[axis] - middle[axis]) / up[axis];
            var other = (car.BoundsExtents[axis] - middle[axis]) / up[axis];
            from = MathF.Max(from, MathF.Min(one, other));
            to = MathF.Min(to, MathF.Max(one, other));
        }
        return from <= to;
    }
}
