namespace Streethaul.Content;

/// <summary>Drives a car round a circuit, and stops for obstacles.</summary>
sealed class CircuitDriver : SceneComponent
{
    const float SpeedInBends = 5, Acceleration = 2, Braking = 4, LookStep = 1.5f, MaxLookAhead = 26, Gap = 2.5f, PeopleClearance = 2;

    public Circuit Circuit = null!;
    public StreetUsers Users = null!;
    public StreetUsers.Vehicle Car = null!;

    /// <summary>Metres from the start of the circuit to the car.</summary>
    public float Travelled;
    public float TopSpeed = 11;

    /// <summary>Runs after the people have moved, because it needs their positions.</summary>
    public override int Order => 10;

    float speed;
    bool hasStarted;

    /// <summary>
    /// Lets the car start at full speed. This needs the positions of all other cars and people, so it waits for the first frame.
    /// </summary>
    protected override void EachFrame()
    {
        if (hasStarted)
            return;
        hasStarted = true;
        speed = SafeSpeed();
    }

    protected override void FixedStep()
    {
        if (!hasStarted)
            return;
        var seconds = Host.Time.FixedDelta;
        speed = Math.Clamp(SafeSpeed(), speed - 2 * Braking * seconds, speed + Acceleration * seconds);
        Travelled = (Travelled + speed * seconds) % Circuit.Length;
        var (place, yaw) = Circuit.Pose(Travelled, ToAxle(Car.Room));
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
        var maxSpeed = TopSpeed;
        var front = Car.Room.Max.Z;
        for (var ahead = 0f; ahead < MaxLookAhead; ahead += LookStep)
        {
            var (place, isBend) = Circuit.At(Travelled + front + ahead);
            if (isBend)
                maxSpeed = MathF.Min(maxSpeed, MathF.Sqrt(SpeedInBends * SpeedInBends + 2 * Braking * ahead));
            if (IsBlocked(place))
                return MathF.Min(maxSpeed, MathF.Sqrt(2 * Braking * MathF.Max(0, ahead - Gap)));
        }
        return maxSpeed;
    }

    bool IsBlocked(Vector3 place) =>
        Users.MustStayFree(place, Car) || Users.HasVehicleAt(place, Car.Room.Extents.X + 0.2f, except: Car)
            || Users.HasPersonAt(place, Car.Room.Extents.X + PeopleClearance, asking: Car);
}
