using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How cars bend somebody's way and push him aside.</summary>
struct CarAvoidance
{
    const float MaxHeightDifference = 2; // metres
    const float TouchDistance = 0.05f; // metres
    const float DrivingSpeed = 1; // metres a second
    const float DecidedSteering = 1;

    public MultiMap<int, CarHashEntityComponent> CarMap;
    public PedestrianCrowdAvoidanceBlob Config;

    /// <summary>Whoever touches a car is hit by it.</summary>
    public bool CalculateCollision;

    /// <summary>Looks at the cars of one cell. Returns whether one of them touches the person.</summary>
    public readonly bool Avoid(
        int key,
        in Walker walker,
        ref StrongestForce steer,
        ref StrongestForce push,
        ref CollisionComponent collision)
    {
        bool isHit = false;
        foreach (ref readonly var car in CarMap[key])
        {
            var way = car.Position - walker.Position;
            if (MathF.Abs(way.Y) > MaxHeightDifference)
                continue;
            float distanceSq = way.Flat().LengthSquared();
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
        return new CarBox(car.Position.Flat(), car.BoundsExtents.To2DSpace(), car.Rotation);
    }

    /// <summary>Mostly along the side on which the person stands, towards his target, and a little away from it.</summary>
    readonly Vector3 SteerRound(in CarBox box, Vector3 velocity, in Walker walker)
    {
        if (!box.IsSegmentIntersectingExpandedOBB(walker.Position, walker.Target, 2 * walker.Radius))
            return Vector3.Zero;
        var place = box.ToLocal(walker.Position);
        var away = place - Vector2.Clamp(place, -box.HalfSize, box.HalfSize);
        float distance = away.Length();
        var normal = distance > 0.001f ? away / distance : box.NearestSide(place);
        var target = box.ToLocal(walker.Target);
        // No way round it leads to a place on which the car stands.
        if (MathF.Abs(target.X) < box.HalfSize.X && MathF.Abs(target.Y) < box.HalfSize.Y)
            return Vector3.Zero;
        var forward = box.ToWorld(Vector2.UnitY);
        float speed = Vector3.Dot(velocity, forward), steering = Vector3.Dot(walker.Steering, forward);
        // Whoever is on his way round goes on: else he would spin between two cars, and beside one that brakes for him and drives on.
        if (MathF.Abs(steering) > DecidedSteering)
            target.Y = steering;
        // Behind a car that drives past: else he would turn with it, and back again.
        else if (MathF.Abs(speed) > DrivingSpeed)
            target.Y = -speed;
        var along = Along(normal, away, target, walker.Entity);
        if (along == Vector2.Zero)
            return Vector3.Zero;
        var direction = normal * Config.NormalBlendWeight + along * Config.TangentBlendWeight;
        float strength = Math.Clamp(1 - distance / Config.LookAheadCar, 0, 1) * BumperFade(MathF.Abs(place.Y) - box.HalfSize.Y);
        return box.ToWorld(direction.Normalized()) * (strength * Config.ForceIntensityCar);
    }

    /// <summary>
    /// Along the side on which the person stands. Whoever is past its end goes on
    /// round the corner, or straight on if he is past that as well.
    /// </summary>
    /// <param name="away">From the car's outline.</param>
    static Vector2 Along(Vector2 normal, Vector2 away, Vector2 target, Entity walker)
    {
        bool isAtEnd = MathF.Abs(normal.X) <= MathF.Abs(normal.Y);
        var along = Along(isAtEnd, target, walker);
        if (Vector2.Dot(along, away) <= 0)
            return along;
        along = Along(!isAtEnd, target, walker);
        return Vector2.Dot(along, away) <= 0 ? along : Vector2.Zero;
    }

    /// <summary>Where both ways are as long, half of the people take the one and half the other.</summary>
    static Vector2 Along(bool isAtEnd, Vector2 target, Entity walker)
    {
        float side = isAtEnd ? target.X : target.Y;
        bool isBackwards = MathF.Abs(side) < 0.05f ? (walker.Index & 1) == 1 : side < 0;
        var axis = isAtEnd ? Vector2.UnitX : Vector2.UnitY;
        return isBackwards ? -axis : axis;
    }

    /// <param name="beyond">How far the person is before the front or behind the rear.</param>
    readonly float BumperFade(float beyond) =>
        beyond > Config.BumperOffset ? Math.Clamp(1 - (beyond - Config.BumperOffset) / Config.BumperFadeLength, 0, 1) : 1;

    /// <summary>Pushes whoever touches a car or stands in it, and notes the contact. Returns whether there is one.</summary>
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
        var box = new CarBox(car.Position, halfSize, car.Rotation);
        var place = box.ToLocal(walker.Position);
        var nearest = Vector2.Clamp(place, -halfSize, halfSize);
        float strength = 1;
        Vector3 direction;
        if (place == nearest)
        {
            bool isAtSide = halfSize.X - MathF.Abs(place.X) < halfSize.Y - MathF.Abs(place.Y);
            direction = box.ToWorld(isAtSide ? new Vector2(place.X > 0 ? 1 : -1, 0) : new Vector2(0, place.Y > 0 ? 1 : -1));
        }
        else
        {
            var way = (walker.Position - car.Position - box.ToWorld(nearest)).Flat();
            float distance = way.Length();
            float reach = walker.Radius + TouchDistance;
            if (distance >= reach || distance <= 0.001f)
                return false;
            strength = Math.Clamp((reach - distance) / 0.1f, 0, 1);
            direction = way / distance;
        }
        accumulatedPush += direction * (strength * strength * Config.PushIntensityCar);
        if (!CalculateCollision || strength <= 0.8f)
            return false;
        collision.Position = walker.Position;
        collision.CollidablePosition = car.Position;
        // Only what comes at him throws him: he may brush along the side of a bus that leaves its stop.
        collision.Force = direction * MathF.Max(Config.MinCollisionSpeed, Vector3.Dot(car.Velocity, direction));
        return true;
    }
}
