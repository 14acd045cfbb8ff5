using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Puts a truck that lies on its side, or that moves neither forwards nor backwards any more, back to where it last drove
/// freely.
/// </summary>
public sealed class BackOnTheRoad : SceneComponent
{
    const float CheckSeconds = 0.25f, PatienceLying = 2.5f, PatienceStuck = 3;

    /// <summary>Degrees: more is lying, less than the second is driving.</summary>
    const float Lying = 55, Level = 10, StraightBehind = 12;

    /// <summary>Km/h.</summary>
    const float Drives = 12, Stands = 1;

    /// <summary>Metres between two remembered places, and that free a truck moves in its attempts.</summary>
    const float Apart = 25, Moves = 4;

    public PalloweCarController truck = null!;

    /// <summary>The one before the latest is far enough from whatever the truck got into.</summary>
    (Vector3 Place, Quaternion Heading)? latest, before;
    float t, lying, pushedForwards, pushedBackwards;
    Vector3 stuckAt;

    Body Body => truck.vehicleRB!;
    TrailerHitch? Trailer => Body.Partners is [var other, ..] ? other.Object.Get<TrailerHitch>() : null;

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t < CheckSeconds) return;
        var tilt = MathF.Max(Tilt(Body), Trailer is { } trailer ? Tilt(trailer.trailerBody) : 0);
        lying = tilt > Lying ? lying + t : 0;
        CountAttempts(t);
        t = 0;
        if (lying > PatienceLying || pushedForwards > PatienceStuck && pushedBackwards > PatienceStuck) PutBack();
        else if (tilt < Level && truck.currentSpeed > Drives && !truck.InAir()) Remember();
    }

    void CountAttempts(float seconds)
    {
        if (Vector3.Distance(stuckAt, Body.Position) > Moves) (stuckAt, pushedForwards, pushedBackwards) = (Body.Position, 0, 0);
        if (truck is not { currentAccelerationValue: > 0.3f, currentBrakeValue: 0, currentHandbrakeValue: 0 } || MathF.Abs(truck.currentSpeed) > Stands) return;
        if (truck.currentGear == AutomaticGears.Drive) pushedForwards += seconds;
        if (truck.currentGear == AutomaticGears.Reverse) pushedBackwards += seconds;
    }

    void Remember()
    {
        if (latest is { } known && Vector3.Distance(known.Place, Body.Position) < Apart) return;
        if (Trailer is { } trailer && Angle(trailer.Transform.Forward, truck.Transform.Forward) > StraightBehind) return;
        (before, latest) = (latest, (Body.Position, Rotations.Look(truck.Transform.Forward.OnGround())));
    }

    void PutBack()
    {
        var (place, heading) = before ?? latest ?? (Body.Position + Vector3.UnitY, Rotations.Look(truck.Transform.Forward.OnGround()));
        (lying, pushedForwards, pushedBackwards) = (0, 0, 0);
        Body.Place(place + Vector3.UnitY * 0.1f, heading);
        (Body.Velocity, Body.AngularVelocity) = (Vector3.Zero, Vector3.Zero);
        Trailer?.StandBehindTruck();
        VisibleWorld.Of(Host).LiveRig?.Jump();
    }

    static float Tilt(Body body) => Angle(Vector3.Transform(Vector3.UnitY, body.Rotation), Vector3.UnitY);
    static float Angle(Vector3 a, Vector3 b) => Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1, 1)));
}
