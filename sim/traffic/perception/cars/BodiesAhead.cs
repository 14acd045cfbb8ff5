using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds how fast a car may drive without touching another one, whatever lanes they are on. Cars that change lanes, merge or
/// drive round something leave the ground of their own lane, so that others don't meet them there.
/// </summary>
readonly struct BodiesAhead(EntityManager entities, float frameTime)
{
    /// <summary>
    /// Metres per second at which a car drives on however close others are. If it stood instead, two cars could wait for each other.
    /// </summary>
    const float Creeping = 0.8f;

    /// <summary>Seconds until two cars side by side touch, below which the rear one falls back.</summary>
    const float TimeToFallBack = 1;

    /// <summary>Braking that all cars can reach, in metres per second squared, and the gap that remains, in metres.</summary>
    const float Braking = 10, Gap = 0.3f;

    /// <summary>
    /// Metres from a car's line, and beyond the ground that it needs, within which the middle of another one may be if they are to touch.
    /// </summary>
    const float ReachAside = 4, ReachAhead = 7;

    /// <summary>Cosine of the angle within which two cars count as driving in the same direction.</summary>
    const float SameDirection = 0.5f;

    readonly MultiMap<int, CarHashEntityComponent>? cars =
        entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;

    /// <summary>A car drives on unchanged until its next check, and then one more frame until its hull gets the new input.</summary>
    readonly float reactionTime = 0.1f + 2 * frameTime;

    /// <summary>Returns infinity if nothing is in the way.</summary>
    internal float SafeSpeed(Entity car, in LocalTransform transform, Vector3 extents, float speed)
    {
        if (cars is null || speed < Creeping)
            return float.PositiveInfinity;
        var own = new Body(transform.Position, transform.Rotation, extents, transform.Forward.Flat() * speed);
        Vector3 farthest = own.Position + own.Forward * (extents.Z + speed * StoppingTime(speed) + ReachAhead);
        Vector3 aside = Vector3.Abs(own.Right) * ReachAside;
        HashCell first = HashMapHelper.GetHashPosition(Vector3.Min(own.Position, farthest) - aside);
        HashCell last = HashMapHelper.GetHashPosition(Vector3.Max(own.Position, farthest) + aside);
        float safe = float.PositiveInfinity;
        for (int x = first.X; x <= last.X; x++)
            for (int z = first.Z; z <= last.Z; z++)
                foreach (ref readonly CarHashEntityComponent other in cars[HashMapHelper.GetHashMapPositionWithCell(new HashCell(x, 0, z))])
                    if (Vector3.Dot(other.Position - own.Position, own.Forward) > 0
                        && MathF.Abs(other.Position.Y - transform.Position.Y) < FreeGround.HeightDifference
                        && SafeSpeed(own, speed, other) is var limit && limit < safe
                        && !FreeGround.IsPartOf(entities, car, other.Entity))
                        safe = limit;
        return safe;
    }

    /// <summary>Time after which a car has covered the distance that it needs to brake, if it doesn't brake.</summary>
    float StoppingTime(float speed) => reactionTime + speed / (2 * Braking);

    float SafeSpeed(in Body own, float speed, in CarHashEntityComponent car)
    {
        var other = new Body(car.Position, car.Rotation, car.BoundsExtents, car.Velocity.Flat());
        float otherSpeed = Vector3.Dot(other.Velocity, own.Forward);
        bool together = otherSpeed > 0 && Vector3.Dot(other.Forward, own.Forward) > SameDirection;

        // Cars that come towards this one or cross its line are out of the way again before it gets there, or wait for it.
        if (!together)
        {
            other = other with { Velocity = Vector3.Zero };
            otherSpeed = 0;
        }
        bool besideIt = Vector3.Dot(other.Position - own.Position, own.Forward) < own.Extents.Z + other.Extents.Z;
        float time = StoppingTime(MathF.Max(speed - otherSpeed, 0));
        if (together && besideIt)
            time = MathF.Max(time, TimeToFallBack);
        return !own.Touches(other, time) ? float.PositiveInfinity
            : MathF.Max(besideIt ? otherSpeed / 2 : otherSpeed, Creeping);
    }

    /// <summary>The rectangle that a car covers on the ground, and how it moves.</summary>
    readonly record struct Body(Vector3 Position, Vector3 Forward, Vector3 Extents, Vector3 Velocity)
    {
        internal Body(Vector3 position, Quaternion rotation, Vector3 extents, Vector3 velocity)
            : this(position.Flat(), Vector3.Transform(Vector3.UnitZ, rotation).Flat().Normalized(), extents, velocity) { }

        internal Vector3 Right => new(Forward.Z, 0, -Forward.X);

        /// <summary>Whether the two touch within a time if both drive straight on: then they overlap along all four axes at once.</summary>
        internal bool Touches(in Body other, float time)
        {
            float from = 0;
            return Overlap(Forward, other, ref from, ref time)
                && Overlap(Right, other, ref from, ref time)
                && Overlap(other.Forward, other, ref from, ref time)
                && Overlap(other.Right, other, ref from, ref time);
        }

        bool Overlap(Vector3 axis, in Body other, ref float from, ref float to)
        {
            float room = Reach(axis) + other.Reach(axis) + Gap * MathF.Abs(Vector3.Dot(Forward, axis));
            float distance = Vector3.Dot(other.Position - Position, axis);
            float speed = Vector3.Dot(other.Velocity - Velocity, axis);
            if (MathF.Abs(speed) < 0.001f)
                return MathF.Abs(distance) <= room;
            float one = (-room - distance) / speed, another = (room - distance) / speed;
            from = MathF.Max(from, MathF.Min(one, another));
            to = MathF.Min(to, MathF.Max(one, another));
            return from <= to;
        }

        float Reach(Vector3 axis) =>
            MathF.Abs(Vector3.Dot(Forward, axis)) * Extents.Z + MathF.Abs(Vector3.Dot(Right, axis)) * Extents.X;
    }
}
