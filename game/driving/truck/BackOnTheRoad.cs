using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Puts a truck that lies on its side, or that is stuck both forwards and backwards, back to where it last drove freely.
/// </summary>
public sealed class BackOnTheRoad : SceneComponent
{
    const float CheckSeconds = 0.25f, LongestLying = 2.5f, LongestStuck = 3; // seconds

    const float LyingTilt = 55; // degrees above which a vehicle is lying on its side
    const float DrivingTilt = 10; // degrees below which it drives normally

    /// <summary>Degrees between truck and trailer up to which the trailer counts as straight behind the truck.</summary>
    const float StraightAngle = 12;

    const float DrivingSpeed = 12; // km/h above which the truck is driving
    const float StandingSpeed = 1; // km/h below which it stands

    /// <summary>Metres between two remembered places.</summary>
    const float PlaceSpacing = 25;

    /// <summary>A truck that has moved by this many metres isn't stuck.</summary>
    const float FreeDistance = 4;

    /// <summary>The truck is put back to a place at least this many metres away, if there is one.</summary>
    const float MinDistanceBack = 20;

    // ---- the space that must be free, in metres from the truck's centre; forwards is positive ----

    const float HalfWidth = 1.4f, Front = 2.5f, Rear = -3, RearWithTrailer = -14;

    public PalloweCarController truck = null!;

    /// <summary>Set by <see cref="WaterStopsTruck"/>. Places in water aren't remembered.</summary>
    public bool isInWater;

    public event Action? WasPutBack;

    const int MaxPlaces = 12;

    readonly record struct FormerPlace(Vector3 Position, Quaternion Heading);

    readonly List<FormerPlace> places = new(MaxPlaces + 1);
    readonly List<Collider> found = [];
    float sinceCheck;
    float secondsLying, secondsPushedForwards, secondsPushedBackwards;
    Vector3 stuckAt;

    Body Body => truck.vehicleRB!;
    TrailerHitch? Trailer => Body.Partners is [var other, ..] ? other.Object.Get<TrailerHitch>() : null;

    protected override void EachFrame()
    {
        sinceCheck += Host.Time.Delta;
        if (sinceCheck < CheckSeconds)
            return;
        var tilt = MathF.Max(Tilt(Body), Trailer is { } trailer ? Tilt(trailer.trailerBody) : 0);
        secondsLying = tilt > LyingTilt ? secondsLying + sinceCheck : 0;
        CountAttempts(sinceCheck);
        sinceCheck = 0;
        if (secondsLying > LongestLying || secondsPushedForwards > LongestStuck && secondsPushedBackwards > LongestStuck)
            PutBack();
        else if (tilt < DrivingTilt && (truck.currentSpeed > DrivingSpeed || places.Count == 0) && !truck.InAir() && !isInWater)
            RememberPlace();
    }

    void CountAttempts(float seconds)
    {
        if (Vector3.Distance(stuckAt, Body.Position) > FreeDistance)
        {
            stuckAt = Body.Position;
            secondsPushedForwards = 0;
            secondsPushedBackwards = 0;
        }
        if (truck is not { currentAccelerationValue: > 0.3f, currentBrakeValue: 0, currentHandbrakeValue: 0 }
            || MathF.Abs(truck.currentSpeed) > StandingSpeed)
            return;
        if (truck.currentGear == AutomaticGears.Drive)
            secondsPushedForwards += seconds;
        if (truck.currentGear == AutomaticGears.Reverse)
            secondsPushedBackwards += seconds;
    }

    void RememberPlace()
    {
        if (places.Count > 0 && Vector3.Distance(places[0].Position, Body.Position) < PlaceSpacing)
            return;
        if (Trailer is { } trailer && Angle(trailer.Transform.Forward, truck.Transform.Forward) > StraightAngle)
            return;
        places.Insert(0, new(Body.Position, Rotations.Look(truck.Transform.Forward.OnGround())));
        if (places.Count > MaxPlaces)
            places.RemoveAt(MaxPlaces);
    }

    /// <summary>Call this when the truck is put to another place. Otherwise it might be put back to where it stood before.</summary>
    public void ForgetPlaces() => places.Clear();

    public void PutBack()
    {
        secondsLying = 0;
        secondsPushedForwards = 0;
        secondsPushedBackwards = 0;
        if (FindPlace() is not var (position, heading))
            return;
        Body.Place(position + Vector3.UnitY * 0.1f, heading);
        Body.Velocity = Vector3.Zero;
        Body.AngularVelocity = Vector3.Zero;
        RoomInTraffic.MakeFor(Body);
        Trailer?.StandBehindTruck();
        VisibleWorld.Of(Host).LiveRig?.Jump();
        WasPutBack?.Invoke();
    }

    /// <summary>
    /// Returns the latest free place. Forgets this place and all later ones, because the trouble may have begun there: the next call
    /// returns an earlier place. The earliest one is always kept. Returns null while something other than the city's cars stands on every
    /// place.
    /// </summary>
    FormerPlace? FindPlace()
    {
        for (var i = 0; i < places.Count; i++)
        {
            var place = places[i];
            var isTooNear = i < places.Count - 1 && Vector3.Distance(place.Position, Body.Position) < MinDistanceBack;
            if (isTooNear || !IsFree(place.Position, place.Heading))
                continue;
            if (i < places.Count - 1)
                places.RemoveRange(0, i + 1);
            return place;
        }
        return null;
    }

    bool IsFree(Vector3 place, Quaternion heading)
    {
        var rear = Trailer is null ? Rear : RearWithTrailer;
        for (var z = Front; z > rear; z -= HalfWidth)
        {
            PhysicsWorld.Of(Host)
                .FindInBall(
                    place + Vector3.Transform(new(0, HalfWidth + 0.3f, z), heading),
                    HalfWidth,
                    found,
                    ~Layers.Mask(Layers.Ground, Layers.Vaduv, Layers.Traffic));
            if (found.Exists(c => c.Object.GetInParents<TrailerHitch>() is null))
                return false;
        }
        return true;
    }

    static float Tilt(Body body) => Angle(Vector3.Transform(Vector3.UnitY, body.Rotation), Vector3.UnitY);
    static float Angle(Vector3 a, Vector3 b) => Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1, 1)));
}
