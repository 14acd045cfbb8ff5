namespace Streethaul.Content;

/// <summary>Drives round a circuit and stops for whoever is in the way.</summary>
sealed class CityDriver : SceneComponent
{
    const float SpeedInBends = 5, Acceleration = 2, Braking = 4, LookStep = 1.5f, LookFarthest = 26, Gap = 2.5f, RoomForPeople = 2;

    public Circuit Circuit = null!;
    public StreetUsers Users = null!;
    public StreetUsers.Vehicle Car = null!;

    /// <summary>Metres from the circuit's start.</summary>
    public float Way;
    public float TopSpeed = 11;

    /// <summary>After those who walk.</summary>
    public override int Order => 10;

    float speed;
    bool hasLooked;

    /// <summary>Once everybody is in place the car is already on its way.</summary>
    protected override void EachFrame()
    {
        if (hasLooked)
            return;
        hasLooked = true;
        speed = SafeSpeed();
    }

    protected override void FixedStep()
    {
        if (!hasLooked)
            return;
        var seconds = Host.Time.FixedDelta;
        speed = Math.Clamp(SafeSpeed(), speed - 2 * Braking * seconds, speed + Acceleration * seconds);
        Way = (Way + speed * seconds) % Circuit.Length;
        var (place, yaw) = Circuit.Pose(Way, ToAxle(Car.Room));
        var body = Car.Body;
        body.Velocity = (place - body.Position) / seconds;
        var heading = Vector3.Transform(Vector3.UnitZ, body.Rotation);
        var turn = MathF.IEEERemainder(Rotations.Radians(yaw) - MathF.Atan2(heading.X, heading.Z), MathF.Tau);
        body.AngularVelocity = new(0, turn / seconds, 0);
    }

    public static float ToAxle(Bounds room) => room.Extents.Z * 0.55f;

    /// <summary>The speed from which the car can still slow down for the next bend and stop before the next obstacle.</summary>
    float SafeSpeed()
    {
        var most = TopSpeed;
        var front = Car.Room.Max.Z;
        for (var ahead = 0f; ahead < LookFarthest; ahead += LookStep)
        {
            var (place, isBend) = Circuit.At(Way + front + ahead);
            if (isBend)
                most = MathF.Min(most, MathF.Sqrt(SpeedInBends * SpeedInBends + 2 * Braking * ahead));
            if (IsTaken(place))
                return MathF.Min(most, MathF.Sqrt(2 * Braking * MathF.Max(0, ahead - Gap)));
        }
        return most;
    }

    bool IsTaken(Vector3 place) =>
        Users.IsKeptFree(place, Car) || Users.HasVehicleAt(place, Car.Room.Extents.X + 0.2f, except: Car)
            || Users.HasPersonAt(place, Car.Room.Extents.X + RoomForPeople, asking: Car);
}
