namespace Streethaul.Content;

/// <summary>Drives round a circuit and stops for whoever is in the way.</summary>
sealed class CityDriver : SceneComponent
{
    const float SpeedInBends = 5, Acceleration = 2, Braking = 4, LookStep = 1.5f, LookFarthest = 26, Gap = 2.5f;

    public Circuit Circuit = null!;
    public StreetUsers Users = null!;
    public Body Body = null!;
    public Bounds Room;

    /// <summary>Metres from the circuit's start.</summary>
    public float Way;
    public float TopSpeed = 11;

    float speed;

    protected override void FirstFrame() => speed = TopSpeed;

    protected override void FixedStep()
    {
        var seconds = Host.Time.FixedDelta;
        speed = Math.Clamp(SafeSpeed(), speed - 2 * Braking * seconds, speed + Acceleration * seconds);
        Way = (Way + speed * seconds) % Circuit.Length;
        var (place, yaw, _) = Circuit.At(Way);
        Body.Velocity = (place - Body.Position) / seconds;
        var heading = Vector3.Transform(Vector3.UnitZ, Body.Rotation);
        var turn = MathF.IEEERemainder(Rotations.Radians(yaw) - MathF.Atan2(heading.X, heading.Z), MathF.Tau);
        Body.AngularVelocity = new(0, turn / seconds, 0);
    }

    /// <summary>The speed from which the car can still slow down for the next bend and stop before the next obstacle.</summary>
    float SafeSpeed()
    {
        var most = TopSpeed;
        var front = Room.Max.Z;
        for (var ahead = 0f; ahead < LookFarthest; ahead += LookStep)
        {
            var (place, _, isBend) = Circuit.At(Way + front + ahead);
            if (isBend) most = MathF.Min(most, MathF.Sqrt(SpeedInBends * SpeedInBends + 2 * Braking * ahead));
            if (Users.IsTaken(place, Room.Extents.X + 0.2f, Body)) return MathF.Min(most, MathF.Sqrt(2 * Braking * MathF.Max(0, ahead - Gap)));
        }
        return most;
    }
}
