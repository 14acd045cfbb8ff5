namespace Streethaul.Content;

/// <summary>The vehicles and people in the street, for all who have to avoid them.</summary>
sealed class StreetUsers
{
    /// <param name="Room">The space that the vehicle takes up, in its own coordinates.</param>
    /// <param name="FreeBehind">Metres that other drivers leave free behind it.</param>
    public sealed record Vehicle(Body Body, Bounds Room, float FreeBehind = 0)
    {
        public Vector3 ToLocal(Vector3 place) => Body.Transform.ToLocal(place) - Room.Center;

        public bool Covers(Vector3 place, float margin)
        {
            var near = ToLocal(place);
            return MathF.Abs(near.X) < Room.Extents.X + margin && MathF.Abs(near.Z) < Room.Extents.Z + margin;
        }
    }

    public readonly List<Vehicle> Vehicles = [];

    /// <summary>Whether the place lies in the space that stays free behind a vehicle.</summary>
    public bool MustStayFree(Vector3 place, Vehicle asking)
    {
        foreach (var vehicle in Vehicles)
        {
            if (vehicle == asking)
                continue;
            var near = vehicle.ToLocal(place);
            if (MathF.Abs(near.X) < vehicle.Room.Extents.X + 1 && near.Z < 0 && near.Z > -vehicle.Room.Extents.Z - vehicle.FreeBehind)
                return true;
        }
        return false;
    }

    /// <summary>The people whose paths cross streets.</summary>
    public readonly List<Transform> CrossingPeople = [];

    public bool HasVehicleAt(Vector3 place, float margin, Vehicle? except = null)
    {
        foreach (var vehicle in Vehicles)
            if (vehicle != except && vehicle.Covers(place, margin))
                return true;
        return false;
    }

    /// <summary>Whether a person is on the asphalt near a place. People beside or behind the asking vehicle don't count.</summary>
    public bool HasPersonAt(Vector3 place, float distance, Vehicle? asking = null)
    {
        foreach (var person in CrossingPeople)
        {
            var at = person.Position;
            if (at.Y > StreetPlan.KerbHeight / 2 || Vector3.DistanceSquared(at, place) > distance * distance)
                continue;
            if (asking is null || asking.ToLocal(at).Z > asking.Room.Extents.Z)
                return true;
        }
        return false;
    }

    /// <summary>Whether a vehicle is heading for the place and would reach it within the next seconds.</summary>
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
