namespace Streethaul.Content;

/// <summary>
/// Walks along a closed way for ever, round any vehicle that stands or drives there, and waits at kerbs until the street is free.
/// </summary>
sealed class Walker : SceneComponent
{
    const float Room = 0.9f, StepAsideSpeed = 4.5f, TurnSpeed = 6;

    /// <summary>Metres a second that the clip's feet take.</summary>
    public const float ClipSpeed = 1.4f;

    public Vector3[] Way = [];
    public float Speed = 1.35f;

    /// <summary>Metres walked since the way's last corner, and that corner's number.</summary>
    public float Walked;
    public int Corner;

    public StreetUsers Users = null!;

    ShownPerson shown = null!;
    float yaw;
    Vector3 aside;
    bool waits;

    protected override void FirstFrame()
    {
        shown = Get<ShownPerson>()!;
        yaw = YawAlong(Way[(Corner + 1) % Way.Length] - Way[Corner]);
    }

    protected override void EachFrame()
    {
        var seconds = Host.Time.Delta;
        var from = Way[Corner];
        var to = Way[(Corner + 1) % Way.Length];
        var length = Vector3.Distance(from, to);
        waits = waits && IsStreetBusy();
        var step = waits || IsBlocked() ? 0 : Speed * seconds;
        Walked += step;
        if (Walked >= length)
        {
            Walked -= length;
            Corner = (Corner + 1) % Way.Length;
            waits = Way[Corner].Y > Way[(Corner + 1) % Way.Length].Y;
        }
        var place = Vector3.Lerp(from, to, MathF.Min(Walked / length, 1));

        var wanted = WayRoundVehicles(place);
        aside += LimitTo(wanted - aside, StepAsideSpeed * seconds);
        yaw += MathF.IEEERemainder(YawAlong(to - from) - yaw, 360) * MathF.Min(1, TurnSpeed * seconds);
        Transform.Place(place + aside, Rotations.Yaw(yaw));

        shown.Clip = step > 0 ? "Walking" : "Idle";
    }

    /// <summary>On the asphalt a vehicle is right ahead; on the pavement people walk round it.</summary>
    bool IsBlocked() =>
        Transform.Position.Y < StreetPlan.KerbHeight / 2 && Users.HasVehicleAt(Transform.Position + Transform.Forward * 0.9f, 0.8f);

    /// <summary>The street begins at the next corner and ends at the one after it.</summary>
    bool IsStreetBusy()
    {
        var near = Way[(Corner + 1) % Way.Length];
        var far = Way[(Corner + 2) % Way.Length];
        return Users.IsApproached(Vector3.Lerp(near, far, 0.25f)) || Users.IsApproached(Vector3.Lerp(near, far, 0.75f));
    }

    /// <summary>The shortest step to the side of a vehicle that would otherwise touch this person.</summary>
    Vector3 WayRoundVehicles(Vector3 place)
    {
        if (place.Y < StreetPlan.KerbHeight / 2)
            return Vector3.Zero;
        foreach (var (body, room, _) in Users.Vehicles)
        {
            var vehicle = body.Transform;
            if (Vector3.DistanceSquared(vehicle.Position, place) > 400)
                continue;
            var near = vehicle.ToLocal(place) - room.Center;
            var (reachX, reachZ) = (room.Extents.X + Room, room.Extents.Z + Room);
            if (MathF.Abs(near.X) > reachX || MathF.Abs(near.Z) > reachZ)
                continue;
            var side = near.X < 0 ? -1 : 1;
            return Vector3.Transform(new Vector3(side * reachX - near.X, 0, 0), vehicle.Rotation).OnGround();
        }
        return Vector3.Zero;
    }

    static Vector3 LimitTo(Vector3 step, float most) => step.Length() is var length && length > most ? step * (most / length) : step;
    static float YawAlong(Vector3 way) => Rotations.Degrees(MathF.Atan2(way.X, way.Z));
}
