using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Stops the truck for pedestrians who are in its way or about to get there.</summary>
sealed class PilotPeopleAhead(Body truck, TruckCourse course, Patience patience)
{
    const float CheckSeconds = 0.1f;

    // ---- metres from the truck's side within which a pedestrian isn't safe ----

    const float BesideWhoStands = 0.2f; // often right at the kerb
    const float BesideWhoWalks = 0.35f;
    const float BesideWhoCrosses = 0.6f; // the road

    /// <summary>
    /// Metres from the trailer's side within which a pedestrian isn't safe. The value is negative, because at a corner the trailer may
    /// brush past pedestrians right at the kerb.
    /// </summary>
    const float BesideTrailer = -0.4f;

    const float Distance = 2.5f; // metres that the truck keeps from pedestrians
    const float HalfWidth = 0.25f; // metres from a pedestrian's middle to his side

    /// <summary>Seconds for which a pedestrian is expected to walk on.</summary>
    const float WalkingSeconds = 3;

    const float AccelerationWithLoad = 1; // m/s², of the truck with a full trailer
    const float AccelerationWithoutLoad = 3; // m/s²

    /// <summary>
    /// Metres between two places of the truck that are checked right ahead of it. Farther away, one for each <see cref="TruckCourse.Step"/>
    /// is enough.
    /// </summary>
    const float FirstSteps = 0.25f;

    /// <summary>
    /// Metres by which truck and pedestrian must come closer than they are now for the truck to stop. Otherwise it could never drive on
    /// past someone who stands right beside it.
    /// </summary>
    const float MinApproach = 0.03f;

    /// <summary>Metres beyond the truck's own size within which a pedestrian who doesn't cross the road is checked at all.</summary>
    const float StandingDistance = 3;

    /// <summary>Metres that the truck must drive for the waiting time to start anew.</summary>
    const float ResetDistance = 10;

    readonly List<PersonOnFoot> people = [];
    double lastCheck = double.NegativeInfinity;
    Vector3 waitsAt;

    /// <summary>Metres that the truck may drive before it must stop for a pedestrian.</summary>
    public float Room { get; private set; } = float.PositiveInfinity;
    public bool Creeps => patience.HasGivenUp(Wish.DistanceToPeople) && Room < Distance;

    public void Update(float speed)
    {
        var time = truck.Host.Time;
        if (Vector3.Distance(truck.Position, waitsAt) > ResetDistance)
        {
            waitsAt = truck.Position;
            patience.Restart(WaitsFor.People);
        }
        patience.Note(WaitsFor.People, Room < Distance && speed < 1.5f, time.Delta);
        if (time.Now - lastCheck < CheckSeconds)
            return;
        lastCheck = time.Now;
        Room = float.PositiveInfinity;
        if (truck.Host.Service<ICityTraffic>() is not { } traffic)
            return;
        traffic.FindPeople(truck.Position, course.Length + 2 * Distance, people);
        foreach (var person in people)
            Room = MathF.Min(Room, RoomBefore(person, speed));
    }

    float RoomBefore(in PersonOnFoot person, float speed)
    {
        var ground = new GroundBox(person.Place.OnGround(), Vector3.UnitZ, HalfWidth, HalfWidth);
        var freeDistance = person.CrossesRoad ? BesideWhoCrosses : person.Velocity == default ? BesideWhoStands : BesideWhoWalks;
        return MathF.Min(RoomBeforeTruck(person, ground, speed, freeDistance), RoomBeforeTrailer(person, ground, speed));
    }

    float RoomBeforeTruck(in PersonOnFoot person, in GroundBox ground, float speed, float freeDistance)
    {
        var minGap = MathF.Min(freeDistance, course[0].GapTo(ground) - MinApproach);
        for (var metres = 0f; metres <= course.Length; metres += metres < TruckCourse.Step ? FirstSteps : TruckCourse.Step)
            if (Touches(person, ground, metres, speed, minGap))
                return MathF.Max(0, metres - Distance);
        return float.PositiveInfinity;
    }

    /// <summary>
    /// A pedestrian who crosses will have walked on by the time the truck is there. That time depends on the load, so both cases are
    /// checked.
    /// </summary>
    bool Touches(in PersonOnFoot person, in GroundBox ground, float metres, float speed, float minGap)
    {
        var truckBox = course[metres];
        if (!IsNear(person, truckBox))
            return false;
        if (metres < TruckCourse.Step)
            truckBox = truckBox.MovedBy(truckBox.Forward * metres);
        return truckBox.GapTo(ground.MovedBy(Walked(person, metres, speed, AccelerationWithLoad))) < minGap
            || person.CrossesRoad && truckBox.GapTo(ground.MovedBy(Walked(person, metres, speed, AccelerationWithoutLoad))) < minGap;
    }

    /// <summary>
    /// A trailer cuts corners. Pedestrians who walk towards its side will stop there, and those who cross ahead of the truck will have
    /// gone by then. So only those count who are in its way both now and later.
    /// </summary>
    float RoomBeforeTrailer(in PersonOnFoot person, in GroundBox ground, float speed)
    {
        var places = course.OfTrailer;
        if (places.Count == 0)
            return float.PositiveInfinity;
        var minGap = MathF.Min(BesideTrailer, places[0].GapTo(ground) - MinApproach);
        for (var i = 1; i < places.Count; i++)
            if (IsNear(person, places[i]) && places[i].GapTo(ground) < minGap
                && places[i].GapTo(ground.MovedBy(Walked(person, i * TruckCourse.Step, speed, AccelerationWithLoad))) < minGap)
                return MathF.Max(0, i * TruckCourse.Step - Distance);
        return float.PositiveInfinity;
    }

    /// <summary>
    /// PERF: most pedestrians are too far away to matter, wherever they walk, and the exact gap takes long to compute.
    /// </summary>
    static bool IsNear(in PersonOnFoot person, in GroundBox truckBox)
    {
        var walked = person.CrossesRoad ? person.Velocity.Length() * WalkingSeconds : 0;
        var reach = truckBox.HalfLength + truckBox.HalfWidth + StandingDistance + walked;
        return Vector3.DistanceSquared(truckBox.Middle, person.Place.OnGround()) < reach * reach;
    }

    static Vector3 Walked(in PersonOnFoot person, float metres, float speed, float acceleration) =>
        person.CrossesRoad ? person.Velocity * MathF.Min(SecondsTo(metres, speed, acceleration), WalkingSeconds) : default;

    static float SecondsTo(float metres, float speed, float acceleration) =>
        (MathF.Sqrt(speed * speed + 2 * acceleration * metres) - speed) / acceleration;
}
