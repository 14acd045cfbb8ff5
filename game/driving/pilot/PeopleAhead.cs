using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Stops a driver for people who are on his way, or about to step onto it.</summary>
sealed class PeopleAhead(Body truck, Course course)
{
    const float LookSeconds = 0.1f;

    /// <summary>Metres from the truck's side to somebody who is no longer safe: who waits, often right at the kerb; who walks; and who crosses the road.</summary>
    const float BesideWhoStands = 0.2f, Beside = 0.35f, BesideWhoCrosses = 0.6f;

    /// <summary>Metres kept from people, and half the width of one.</summary>
    const float Distance = 2.5f, HalfWidth = 0.25f;

    /// <summary>Seconds for which people can be expected to walk on, and m/s² at which the truck comes nearer.</summary>
    const float WalkOn = 3, PullingAway = 1;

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
        if (Room < Distance && speed < 1.5f) waited += time.Delta;
        if (time.Now - looked < LookSeconds) return;
        looked = time.Now;
        Room = float.PositiveInfinity;
        if (truck.Host.Service<ICityTraffic>() is not { } traffic) return;
        traffic.FindPeople(truck.Position, course.Length + 2 * Distance, people);
        foreach (var person in people) Room = MathF.Min(Room, RoomBefore(person, speed));
    }

    /// <summary>Whoever crosses will have walked on by the time the truck is there.</summary>
    float RoomBefore(PersonOnFoot person, float speed)
    {
        var ground = new GroundBox(person.Place.OnGround(), Vector3.UnitZ, HalfWidth, HalfWidth);
        var near = MathF.Min(person.CrossesRoad ? BesideWhoCrosses : person.Velocity == default ? BesideWhoStands : Beside, course[0].GapTo(ground) - 0.03f);
        for (var metres = 0f; metres <= course.Length; metres += Course.Step)
        {
            var walked = person.CrossesRoad ? person.Velocity * MathF.Min(SecondsTo(metres, speed), WalkOn) : default;
            if (course[metres].GapTo(ground.MovedBy(walked)) < near) return MathF.Max(0, metres - Distance);
        }
        return float.PositiveInfinity;
    }

    static float SecondsTo(float metres, float speed) => (MathF.Sqrt(speed * speed + 2 * PullingAway * metres) - speed) / PullingAway;
}
