using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Stops a driver for people who are on his way, or about to step onto it.</summary>
sealed class PeopleAhead(Body truck, Course course)
{
    const float LookSeconds = 0.1f;

    /// <summary>
    /// Metres from the truck's side to somebody who is no longer safe: who waits,
    /// often right at the kerb; who walks; and who crosses the road.
    /// </summary>
    const float BesideWhoStands = 0.2f, Beside = 0.35f, BesideWhoCrosses = 0.6f;

    /// <summary>Metres from the trailer's side: at a corner it may brush past whoever waits at the very kerb.</summary>
    const float BesideTrailer = -0.4f;

    /// <summary>Metres kept from people, and half the width of one.</summary>
    const float Distance = 2.5f, HalfWidth = 0.25f;

    /// <summary>
    /// Seconds for which people can be expected to walk on, and m/s² at which the truck comes nearer, with a full trailer and without one.
    /// </summary>
    const float WalkOn = 3, PullingAway = 1, PullingAwayFast = 3;

    /// <summary>Metres between two looks right before the truck, where somebody may still be walking.</summary>
    const float FirstSteps = 0.25f;

    /// <summary>Metres by which two must come nearer than they are now.</summary>
    const float Nearer = 0.03f;

    /// <summary>Metres beyond the truck's own size within which somebody who stands may count at all.</summary>
    const float Around = 3;

    /// <summary>Seconds after which the truck creeps on: some can't get past the cars, and go aside only now.</summary>
    const float Patience = 2;

    /// <summary>Metres of the way after which he has patience again.</summary>
    const float Over = 10;

    readonly List<PersonOnFoot> people = [];
    double looked = double.NegativeInfinity;
    float waited;
    Vector3 waitsAt;

    /// <summary>Metres that the truck may go on.</summary>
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

    /// <summary>Whoever crosses will have walked on by the time the truck is there, be it loaded or not.</summary>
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
    /// A trailer cuts corners. Whoever walks towards its side stops there, and whoever crosses before the truck has gone by then.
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
    /// PERF: most people are far from most places of the way, wherever they walk, and the exact gap takes long to work out.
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
