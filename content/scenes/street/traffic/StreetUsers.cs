namespace Streethaul.Content;

/// <summary>Everybody whom others in the street have to look out for.</summary>
sealed class StreetUsers
{
    /// <param name="Room">What it takes up, in its own space.</param>
    /// <param name="Behind">Metres that other drivers leave free behind it.</param>
    public sealed record Vehicle(Body Body, Bounds Room, float Behind = 0)
    {
        public Vector3 ToLocal(Vector3 place) => Body.Transform.ToLocal(place) - Room.Center;

        public bool Covers(Vector3 place, float margin) => ToLocal(place) is var near
            && MathF.Abs(near.X) < Room.Extents.X + margin && MathF.Abs(near.Z) < Room.Extents.Z + margin;
    }

    public readonly List<Vehicle> Vehicles = [];

    public bool IsKeptFree(Vector3 place, Vehicle asking)
    {
        foreach (var vehicle in Vehicles)
        {
            if (vehicle == asking)
                continue;
            var near = vehicle.ToLocal(place);
            if (MathF.Abs(near.X) < vehicle.Room.Extents.X + 1 && near.Z < 0 && near.Z > -vehicle.Room.Extents.Z - vehicle.Behind)
                return true;
        }
        return false;
    }

    /// <summary>Those who cross streets on their way.</summary>
    public readonly List<Transform> Crossing = [];

    public bool HasVehicleAt(Vector3 place, float margin, Vehicle? except = null)
    {
        foreach (var vehicle in Vehicles)
            if (vehicle != except && vehicle.Covers(place, margin))
                return true;
        return false;
    }

    /// <summary>Anybody on the asphalt near a place, but for those who already stand beside the asking vehicle or behind it.</summary>
    public bool HasPersonAt(Vector3 place, float distance, Vehicle? asking = null)
    {
        foreach (var person in Crossing)
        {
            var at = person.Position;
            if (at.Y > StreetPlan.KerbHeight / 2 || Vector3.DistanceSquared(at, place) > distance * distance)
                continue;
            if (asking is null || asking.ToLocal(at).Z > asking.Room.Extents.Z)
                return true;
        }
        return false;
    }

    /// <summary>True when something comes that would reach the place within the next seconds.</summary>
    public bool IsApproached(Vector3 place)
    {
        const float seconds = 2.5f, room = 3.5f;
        foreach (var (body, _, _) in Vehicles)
        {
            var velocity = body.Velocity;
            if (velocity.LengthSquared() < 1)
                continue;
            var to = (place - body.Transform.Position).OnGround();
            var speed = velocity.Length();
            var ahead = Vector3.Dot(to, velocity / speed);
            if (ahead > 0 && ahead < speed * seconds + 6 && (to - velocity / speed * ahead).Length() < room)
                return true;
        }
        return false;
    }
}
