using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// The last check before a car is moved: no step brings its body deeper into another vehicle's, whatever has led it there. Instead, the car
/// drives on without turning, or along the other vehicle. If it can't do that either, it stands.
/// </summary>
readonly struct CollisionFreeStep(EntityManager entities, float deltaTime)
{
    /// <summary>Metres by which bodies may overlap. They are boxes, and real cars have round corners.</summary>
    const float Tolerance = 0.1f;

    /// <summary>A step has to be this much deeper than the last one, in metres. Otherwise, inexact numbers would hold cars.</summary>
    const float Deeper = 0.0002f;

    /// <summary>Half the length of the longest vehicles, in metres.</summary>
    const float LongestExtent = 9;

    /// <summary>Cosine of the angle between a car's direction and its movement up to which it may drive along another vehicle.</summary>
    const float NotSideways = 0.9f;

    readonly CarHashMapSystem.Singleton cars = entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found : default;

    /// <summary>Changes the step if necessary. Returns the vehicle that the car would have touched, if there is one.</summary>
    internal Entity Restrict(Chunk chunk, int i, ref Vector3 velocity, ref Quaternion rotation)
    {
        if (cars.CarHashMap is null || velocity == Vector3.Zero || !chunk.Has<BoundsComponent>())
            return Entity.Null;
        var car = chunk.Entities[i];
        var transform = chunk.Read<LocalTransform>()[i];
        ref readonly var bounds = ref chunk.Read<BoundsComponent>()[i];
        var now = BodyAt(transform, Vector3.Transform(bounds.Center, transform.Rotation), bounds.Extents);
        var turned = Vector3.Transform(Vector3.UnitZ, rotation).Flat().Normalized();
        var touched = FindTouched(car, transform.Position.Y, now, velocity, turned, out _);
        if (touched == Entity.Null)
            return Entity.Null;
        rotation = transform.Rotation;
        if (FindTouched(car, transform.Position.Y, now, velocity, now.Forward, out var side) == Entity.Null)
            return touched;
        var along = velocity - side * Vector3.Dot(velocity, side);
        var mayDriveAlong = MathF.Abs(Vector3.Dot(along.Normalized(), now.Forward)) > NotSideways
            && FindTouched(car, transform.Position.Y, now, along, now.Forward, out _) == Entity.Null;
        velocity = mayDriveAlong ? along : Vector3.Zero;
        return touched;
    }

    /// <summary>Finds the vehicle into which the car would get if it moved without turning. Null if there is none.</summary>
    /// <param name="side">The direction in which the touched vehicle lies, at a right angle to the side that is touched.</param>
    internal Entity FindTouched(Entity car, in LocalTransform pose, in BoundsComponent bounds, Vector3 velocity, out Vector3 side)
    {
        var now = BodyAt(pose, Vector3.Transform(bounds.Center, pose.Rotation), bounds.Extents);
        return FindTouched(car, pose.Position.Y, now, velocity, now.Forward, out side);
    }

    Entity FindTouched(Entity car, float height, in BodyOnGround now, Vector3 velocity, Vector3 forward, out Vector3 side)
    {
        side = Vector3.Zero;
        var next = now with { Position = now.Position + velocity.Flat() * deltaTime, Forward = forward };
        var reach = new Vector3(now.Extents.Z + LongestExtent, 0, now.Extents.Z + LongestExtent);
        var cells = cars.OccupiedCells.Between(
            HashMapHelper.GetHashPosition(now.Position - reach),
            HashMapHelper.GetHashPosition(now.Position + reach));
        foreach (var cell in cells)
            foreach (ref readonly var other in cars.CarHashMap![HashMapHelper.GetHashMapPositionWithCell(cell)])
            {
                // PERF: the right side is at least the square of the sum of both reaches.
                if (Vector3.DistanceSquared(other.Position.Flat(), next.Position)
                    > 2 * (now.Extents.LengthSquared() + other.BoundsExtents.LengthSquared())
                    || MathF.Abs(other.Position.Y - height) > FreeGround.HeightDifference
                    || !entities.TryRead(other.Entity, out LocalTransform transform))
                    continue;
                var body = BodyAt(transform, other.Middle - other.Position, other.BoundsExtents);
                var distance = next.DistanceTo(body);
                if (distance > -Tolerance
                    || distance > now.DistanceTo(body) - Deeper
                    || TrailerDataComponent.VehicleOf(entities, car) == TrailerDataComponent.VehicleOf(entities, other.Entity))
                    continue;
                side = now.SideTowards(body);
                return other.Entity;
            }
        return Entity.Null;
    }

    /// <param name="toMiddle">From the vehicle's position to the middle of its body.</param>
    static BodyOnGround BodyAt(in LocalTransform transform, Vector3 toMiddle, Vector3 extents) =>
        new((transform.Position + toMiddle).Flat(), transform.Forward.Flat().Normalized(), extents, Vector3.Zero);
}
