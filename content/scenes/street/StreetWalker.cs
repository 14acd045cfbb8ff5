namespace Streethaul.Content;

/// <summary>
/// A person who walks along a closed path for ever, steps aside for vehicles, and waits at kerbs until the street is free.
/// </summary>
sealed class StreetWalker : SceneComponent
{
    const float Clearance = 0.9f, StepAsideSpeed = 4.5f, TurnSpeed = 6;

    /// <summary>Speed at which the feet of the walking clip don't slide, in metres a second.</summary>
    public const float ClipSpeed = 1.4f;

    public Vector3[] Corners = [];
    public float Speed = 1.35f;

    /// <summary>Index of the corner of the path that the person has passed last.</summary>
    public int LastCorner;

    /// <summary>Metres walked since that corner.</summary>
    public float Walked;

    public StreetUsers Users = null!;

    ShownPerson shown = null!;
    float yaw;
    Vector3 sidestep;
    bool isWaiting;

    protected override void FirstFrame()
    {
        shown = Get<ShownPerson>()!;
        yaw = YawAlong(Corners[(LastCorner + 1) % Corners.Length] - Corners[LastCorner]);
    }

    protected override void EachFrame()
    {
        var seconds = Host.Time.Delta;
        var from = Corners[LastCorner];
        var to = Corners[(LastCorner + 1) % Corners.Length];
        var length = Vector3.Distance(from, to);
        isWaiting = isWaiting && IsStreetBusy();
        var step = isWaiting || IsBlocked() ? 0 : Speed * seconds;
        Walked += step;
        if (Walked >= length)
        {
            Walked -= length;
            LastCorner = (LastCorner + 1) % Corners.Length;
            isWaiting = Corners[LastCorner].Y > Corners[(LastCorner + 1) % Corners.Length].Y;
        }
        var place = Vector3.Lerp(from, to, MathF.Min(Walked / length, 1));

        var wanted = StepRoundVehicles(place);
        sidestep += LimitTo(wanted - sidestep, StepAsideSpeed * seconds);
        yaw += MathF.IEEERemainder(YawAlong(to - from) - yaw, 360) * MathF.Min(1, TurnSpeed * seconds);
        Transform.Place(place + sidestep, Rotations.Yaw(yaw));

        shown.Clip = step > 0 ? "Walking" : "Idle";
    }

    /// <summary>Whether a vehicle is right ahead on the asphalt. On the pavement the person walks round it instead.</summary>
    bool IsBlocked() =>
        Transform.Position.Y < StreetPlan.KerbHeight / 2 && Users.HasVehicleAt(Transform.Position + Transform.Forward * 0.9f, 0.8f);

    /// <summary>
    /// Whether a vehicle approaches the street that the person is about to cross, from the next corner to the one after it.
    /// </summary>
    bool IsStreetBusy()
    {
        var near = Corners[(LastCorner + 1) % Corners.Length];
        var far = Corners[(LastCorner + 2) % Corners.Length];
        return Users.IsApproached(Vector3.Lerp(near, far, 0.25f)) || Users.IsApproached(Vector3.Lerp(near, far, 0.75f));
    }

    /// <summary>The shortest step aside with which the person doesn't touch a vehicle.</summary>
    Vector3 StepRoundVehicles(Vector3 place)
    {
        if (place.Y < StreetPlan.KerbHeight / 2)
            return Vector3.Zero;
        foreach (var (body, room, _) in Users.Vehicles)
        {
            var vehicle = body.Transform;
            if (Vector3.DistanceSquared(vehicle.Position, place) > 400)
                continue;
            var near = vehicle.ToLocal(place) - room.Center;
            var (reachX, reachZ) = (room.Extents.X + Clearance, room.Extents.Z + Clearance);
            if (MathF.Abs(near.X) > reachX || MathF.Abs(near.Z) > reachZ)
                continue;
            var side = near.X < 0 ? -1 : 1;
            return Vector3.Transform(new Vector3(side * reachX - near.X, 0, 0), vehicle.Rotation).OnGround();
        }
        return Vector3.Zero;
    }

    static Vector3 LimitTo(Vector3 step, float maxLength)
    {
        var length = step.Length();
        return length > maxLength ? step * (maxLength / length) : step;
    }

    static float YawAlong(Vector3 direction) => Rotations.Degrees(MathF.Atan2(direction.X, direction.Z));
}
