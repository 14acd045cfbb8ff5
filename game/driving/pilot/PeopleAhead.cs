using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Stops the truck for pedestrians who are in its way or about to get there.</summary>
sealed class PeopleAhead(Body truck, Course course)
{
    const float LookSeconds = 0.1f;

    /// <summary>
    /// Metres from the truck's side within which a pedestrian isn't safe: one who stands,
    /// often right at the kerb, one who walks, and one who crosses the road.
    /// </summary>
    const float BesideWhoStands = 0.2f, Beside = 0.35f, BesideWhoCrosses = 0.6f;

    /// <summary>The same for the trailer. It is negative, because at a corner the trailer may brush past pedestrians right at the
    /// kerb.</summary>
    const float BesideTrailer = -0.4f;

    /// <summary>Metres that the truck keeps from pedestrians, and half the width of a pedestrian.</summary>
    const float Distance = 2.5f, HalfWidth = 0.25f;

    /// <summary>
    /// Seconds for which a pedestrian is expected to walk on, and the truck's acceleration in m/s², with a full trailer and without one.
    /// </summary>
    const float WalkOn = 3, PullingAway = 1, PullingAwayFast = 3;

    /// <summary>Metres between two checks right in front of the truck, where a pedestrian may still be walking.</summary>
    const float FirstSteps = 0.25f;

    /// <summary>Metres by which truck and pedestrian must come closer than they are now.</summary>
    const float Nearer = 0.03f;

    /// <summary>Metres beyond the truck's own size within which a pedestrian who stands is checked at all.</summary>
    const float Around = 3;

    /// <summary>Seconds after which the truck creeps on. Some pedestrians can't get past the cars, and step aside only then.</summary>
    const float Patience = 2;

    /// <summary>Metres that the truck must drive for the waiting time to start anew.</summary>
    const float Over = 10;

    readonly List<PersonOnFoot> people = [];
    double looked = double.NegativeInfinity;
    float waited;
    Vector3 waitsAt;

    /// <summary>Metres that the truck may drive before it must stop for a pedestrian.</summary>
    public float Room { get; private set; } = float.PositiveInfinity;
    public bool Creeps => waited > Patience && Room < Distance;

    public void Look(float speed)
    {
        var time = truck.Host.Time;
        if (Vector3.Distance(truck.Position, waitsAt) > Over)
        {
            waitsAt = truck.Position;
            waited = 0;
        }
        if (Room < Distance && speed < 1.5f)
            waited += time.Delta;
        if (time.Now - looked < LookSeconds)
            return;
        looked = time.Now;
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
        var beside = person.CrossesRoad ? BesideWhoCrosses : person.Velocity == default ? BesideWhoStands : Beside;
        return MathF.Min(RoomBeforeTruck(person, ground, speed, beside), RoomBeforeTrailer(person, ground, speed));
    }

    float RoomBeforeTruck(in PersonOnFoot person, in GroundBox ground, float speed, float beside)
    {
        var near = MathF.Min(beside, course[0].GapTo(ground) - Nearer);
        for (var metres = 0f; metres <= course.Length; metres += metres < Course.Step ? FirstSteps : Course.Step)
            if (Touches(person, ground, metres, speed, near))
                return MathF.Max(0, metres - Distance);
        return float.PositiveInfinity;
    }

    /// <summary>
    /// A pedestrian who crosses will have walked on by the time the truck is there. That time depends on the load, so both cases are
    /// checked.
    /// </summary>
    bool Touches(in PersonOnFoot person, in GroundBox ground, float metres, float speed, float near)
    {
        var place = course[metres];
        if (!IsNear(person, place))
            return false;
        if (metres < Course.Step)
            place = place.MovedBy(place.Forward * metres);
        return place.GapTo(ground.MovedBy(Walked(person, metres, speed, PullingAway))) < near
            || person.CrossesRoad && place.GapTo(ground.MovedBy(Walked(person, metres, speed, PullingAwayFast))) < near;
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
        var near = MathF.Min(BesideTrailer, places[0].GapTo(ground) - Nearer);
        for (var i = 1; i < places.Count; i++)
            if (IsNear(person, places[i]) && places[i].GapTo(ground) < near
                && places[i].GapTo(ground.MovedBy(Walked(person, i * Course.Step, speed, PullingAway))) < near)
                return MathF.Max(0, i * Course.Step - Distance);
        return float.PositiveInfinity;
    }

    /// <summary>
    /// PERF: most pedestrians are too far away to matter, wherever they walk, and the exact gap takes long to compute.
    /// </summary>
    static bool IsNear(in PersonOnFoot person, in GroundBox place)
    {
        var reach = place.HalfLength + place.HalfWidth + Around + (person.CrossesRoad ? person.Velocity.Length() * WalkOn : 0);
        return Vector3.DistanceSquared(place.Middle, person.Place.OnGround()) < reach * reach;
    }

    static Vector3 Walked(in PersonOnFoot person, float metres, float speed, float acceleration) =>
        person.CrossesRoad ? person.Velocity * MathF.Min(SecondsTo(metres, speed, acceleration), WalkOn) : default;

    static float SecondsTo(float metres, float speed, float acceleration) =>
        (MathF.Sqrt(speed * speed + 2 * acceleration * metres) - speed) / acceleration;
}
