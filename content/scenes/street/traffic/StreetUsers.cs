namespace Streethaul.Content;

/// <summary>Everybody whom others in the street have to look out for.</summary>
sealed class StreetUsers
{
    public readonly record struct Vehicle(Body Body, Bounds Room);

    public readonly List<Vehicle> Vehicles = [];

    /// <summary>Those who cross streets on their way.</summary>
    public readonly List<Transform> Crossing = [];

    /// <summary>Anybody on the asphalt near a place, or a vehicle other than the asking one.</summary>
    public bool IsTaken(Vector3 place, float halfWidth, Body own)
    {
        foreach (var (body, room) in Vehicles)
        {
            if (body == own || Vector3.DistanceSquared(body.Transform.Position, place) > 400) continue;
            var near = body.Transform.ToLocal(place) - room.Center;
            if (MathF.Abs(near.X) < room.Extents.X + halfWidth && MathF.Abs(near.Z) < room.Extents.Z + halfWidth) return true;
        }
        foreach (var person in Crossing)
            if (person.Position.Y < StreetPlan.KerbHeight / 2 && Vector3.DistanceSquared(person.Position, place) < (halfWidth + 0.9f) * (halfWidth + 0.9f)) return true;
        return false;
    }

    /// <summary>True when something comes that would reach the place within the next seconds.</summary>
    public bool IsApproached(Vector3 place)
    {
        const float seconds = 2.5f, room = 3.5f;
        foreach (var (body, _) in Vehicles)
        {
            var velocity = body.Velocity;
            if (velocity.LengthSquared() < 1) continue;
            var (to, speed) = ((place - body.Transform.Position).OnGround(), velocity.Length());
            var ahead = Vector3.Dot(to, velocity / speed);
            if (ahead > 0 && ahead < speed * seconds + 6 && (to - velocity / speed * ahead).Length() < room) return true;
        }
        return false;
    }
}
