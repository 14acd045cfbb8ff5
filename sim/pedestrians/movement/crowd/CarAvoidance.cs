using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Computes how cars steer pedestrians round them and push them aside.</summary>
struct CarAvoidance
{
    const float MaxHeightDifference = 2; // metres
    const float TouchDistance = 0.05f; // metres
    const float DrivingSpeed = 1; // metres a second
    const float DecidedSteering = 1;
    const float Rolling = 0.1f; // metres a second

    /// <summary>How much more somebody steps to the side than along with the car.</summary>
    const float Sidewards = 2;

    public MultiMap<int, CarHashEntityComponent> CarMap;
    public PedestrianCrowdAvoidanceBlob Config;

    /// <summary>Whether a pedestrian who touches a car counts as hit by it.</summary>
    public bool CalculateCollision;

    /// <summary>Checks the cars of one cell. Returns whether one of them has hit the pedestrian.</summary>
    public readonly bool Avoid(
        int key,
        in Walker walker,
        ref StrongestForce steer,
        ref StrongestForce push,
        ref CollisionComponent collision)
    {
        var isHit = false;
        foreach (ref readonly var car in CarMap[key])
        {
            var offset = car.Middle - walker.Position;
            if (MathF.Abs(offset.Y) > MaxHeightDifference)
                continue;
            var distanceSq = offset.Flat().LengthSquared();
            if (distanceSq > Config.EffectiveRadiusSq)
                continue;
            if (distanceSq < Config.LookAheadCarSq && !walker.IsLed)
                steer.Offer(SteerRound(BoxToAvoid(car, walker), car.Velocity, walker));
            var accumulated = Vector3.Zero;
            isHit |= ProcessCarPush(car, walker, distanceSq, ref accumulated, ref collision);
            push.Offer(accumulated);
        }
        return isHit;
    }

    readonly CarBox BoxToAvoid(in CarHashEntityComponent car, in Walker walker)
    {
        if (Config.FindNeighbors)
            return CarRow.GetOverlappedBoundsNoAlloc(CarMap, car, walker.Cell, walker.Radius);
        return CarBox.Of(car);
    }

    /// <summary>Returns the force that steers a pedestrian along the side of the car that faces him, and a little away from it.</summary>
    readonly Vector3 SteerRound(in CarBox box, Vector3 velocity, in Walker walker)
    {
        if (!box.IsSegmentIntersectingExpandedOBB(walker.Position, walker.Target, 2 * walker.Radius))
            return Vector3.Zero;
        var place = box.ToLocal(walker.Position);
        var away = place - Vector2.Clamp(place, -box.HalfSize, box.HalfSize);
        var distance = away.Length();
        var normal = distance > 0.001f ? away / distance : box.NearestSide(place);
        var target = box.ToLocal(walker.Target);
        // A target under the car can't be reached by walking round it.
        if (MathF.Abs(target.X) < box.HalfSize.X && MathF.Abs(target.Y) < box.HalfSize.Y)
            return Vector3.Zero;
        var forward = box.ToWorld(Vector2.UnitY);
        float speed = Vector3.Dot(velocity, forward), steering = Vector3.Dot(walker.Steering, forward);
        var toTarget = target - place;
        var commonSide = box.CommonSide(place, target);
        // If the pedestrian and his target are on the same side of the car, he walks along that side towards the target. Another side may
        // be nearer to him, but leads away.
        if (commonSide != Vector2.Zero)
            (normal, target) = (commonSide, toTarget);
        // A pedestrian already on his way round keeps his direction. Otherwise he would turn to and fro between two cars.
        else if (MathF.Abs(steering) > DecidedSteering)
            target.Y = steering;
        // A pedestrian passes behind a car that crosses his way. In front of it, he would turn along with the car, and back again. Beside
        // a car that drives along his way, he walks on. To get behind it, he would have to turn back.
        else if (MathF.Abs(speed) > DrivingSpeed)
            target.Y = MathF.Abs(toTarget.Y) < MathF.Abs(toTarget.X) ? -speed : toTarget.Y;
        var along = Along(normal, away, target, walker.Entity);
        if (along == Vector2.Zero)
            return Vector3.Zero;
        var direction = normal * Config.NormalBlendWeight + along * Config.TangentBlendWeight;
        var strength = Math.Clamp(1 - distance / Config.LookAheadCar, 0, 1) * BumperFade(MathF.Abs(place.Y) - box.HalfSize.Y);
        return box.ToWorld(direction.Normalized()) * (strength * Config.ForceIntensityCar);
    }

    /// <summary>
    /// Returns the direction along the side of the car that faces the pedestrian. At the end of this side, he continues along the next one.
    /// Returns zero if he has passed both sides.
    /// </summary>
    /// <param name="away">Offset from the car's outline to the pedestrian.</param>
    static Vector2 Along(Vector2 normal, Vector2 away, Vector2 target, Entity walker)
    {
        var isAtEnd = MathF.Abs(normal.X) <= MathF.Abs(normal.Y);
        var along = Along(isAtEnd, target, walker);
        if (Vector2.Dot(along, away) <= 0)
            return along;
        along = Along(!isAtEnd, target, walker);
        return Vector2.Dot(along, away) <= 0 ? along : Vector2.Zero;
    }

    /// <summary>
    /// Returns the direction along a side of the car that leads towards the target. If neither does, half of the pedestrians take each.
    /// </summary>
    static Vector2 Along(bool isAtEnd, Vector2 target, Entity walker)
    {
        var side = isAtEnd ? target.X : target.Y;
        var isBackwards = MathF.Abs(side) < 0.05f ? (walker.Index & 1) == 1 : side < 0;
        var axis = isAtEnd ? Vector2.UnitX : Vector2.UnitY;
        return isBackwards ? -axis : axis;
    }

    /// <param name="beyond">Distance of the pedestrian from the front or rear, in metres.</param>
    readonly float BumperFade(float beyond) =>
        beyond > Config.BumperOffset ? Math.Clamp(1 - (beyond - Config.BumperOffset) / Config.BumperFadeLength, 0, 1) : 1;

    /// <summary>Pushes a pedestrian who touches a car or stands inside it. If this counts as a hit, records it and returns true.</summary>
    readonly bool ProcessCarPush(
        in CarHashEntityComponent car,
        in Walker walker,
        float distanceSq,
        ref Vector3 accumulatedPush,
        ref CollisionComponent collision)
    {
        var halfSize = car.BoundsExtents.To2DSpace();
        if (distanceSq >= (halfSize + new Vector2(walker.Radius)).LengthSquared())
            return false;
        var box = new CarBox(car.Middle, halfSize, car.Rotation);
        var place = box.ToLocal(walker.Position);
        var nearest = Vector2.Clamp(place, -halfSize, halfSize);
        float strength = 1;
        Vector3 direction;
        if (place == nearest)
        {
            var isAtSide = halfSize.X - MathF.Abs(place.X) < halfSize.Y - MathF.Abs(place.Y);
            direction = box.ToWorld(isAtSide ? new Vector2(place.X > 0 ? 1 : -1, 0) : new Vector2(0, place.Y > 0 ? 1 : -1));
        }
        else
        {
            var offset = (walker.Position - car.Middle - box.ToWorld(nearest)).Flat();
            var distance = offset.Length();
            var reach = walker.Radius + TouchDistance;
            if (distance >= reach || distance <= 0.001f)
                return false;
            strength = Math.Clamp((reach - distance) / 0.1f, 0, 1);
            direction = offset / distance;
        }
        accumulatedPush += OutOfTheWay(direction, car, place) * (strength * strength * Config.PushIntensityCar);
        if (!CalculateCollision || strength <= 0.8f)
            return false;
        collision.Position = walker.Position;
        collision.CollidablePosition = car.Middle;
        // Only the car's speed towards the pedestrian counts, so that brushing along the side of a bus doesn't throw him.
        collision.Force = direction * MathF.Max(Config.MinCollisionSpeed, Vector3.Dot(car.Velocity, direction));
        return true;
    }

    /// <summary>
    /// Returns the direction in which somebody gives way. A car that drives towards a person would push him along in front of it for
    /// metres, so he steps to the side, too.
    /// </summary>
    /// <param name="away">The direction away from the car's outline.</param>
    /// <param name="place">The person's place in the car's local coordinates.</param>
    static Vector3 OutOfTheWay(Vector3 away, in CarHashEntityComponent car, Vector2 place)
    {
        if (Vector3.Dot(car.Velocity, away) < Rolling)
            return away;
        var side = Vector3.Transform(place.X > 0 ? Vector3.UnitX : -Vector3.UnitX, car.Rotation).Flat();
        return (away + side * Sidewards).Normalized();
    }
}
