using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Stops a driver for people who are on his way, or about to step onto it.</summary>
sealed class PeopleAhead(Body truck)
{
    const float LookSeconds = 0.1f;

    /// <summary>Metres from the line to somebody in the way, and to one who crosses the road and may walk on.</summary>
    const float Beside = 1.75f, BesideWhoCrosses = 2.6f;

    /// <summary>Metres kept from people.</summary>
    const float Distance = 2.5f;

    /// <summary>Seconds after which the truck creeps on: some can't get past the cars, and go aside only now.</summary>
    const float Patience = 8;

    /// <summary>Points of the line after which he has patience again.</summary>
    const int Over = 5;

    readonly List<PersonOnFoot> people = [];
    double looked = double.NegativeInfinity;
    float waited;
    int waitsAt;

    /// <summary>Metres that the truck may go on.</summary>
    public float Room { get; private set; } = float.PositiveInfinity;
    public bool Creeps => waited > Patience && Room < Distance;

    /// <param name="front">The point of the line that the truck's front has reached.</param>
    /// <param name="metres">So far he looks.</param>
    public void Look(DrivingLine line, float front, float speed, float metres)
    {
        var time = truck.Host.Time;
        if (Math.Abs((int)front - waitsAt) > Over)
        {
            waitsAt = (int)front;
            waited = 0;
        }
        if (Room < Distance && speed < 1.5f) waited += time.Delta;
        if (time.Now - looked < LookSeconds) return;
        looked = time.Now;
        Room = float.PositiveInfinity;
        if (truck.Host.Service<ICityTraffic>() is not { } traffic) return;
        traffic.FindPeople(line[(int)(front + metres / 2 / DrivingLine.Spacing)], metres / 2 + Distance, people);
        foreach (var person in people) Room = MathF.Min(Room, RoomBefore(person, line, front, metres));
    }

    float RoomBefore(PersonOnFoot person, DrivingLine line, float front, float metres)
    {
        if (Vector3.Dot(person.Place - line[(int)front], line.Direction((int)front)) < 0) return float.PositiveInfinity;
        var width = person.CrossesRoad ? BesideWhoCrosses : Beside;
        for (var i = (int)front; i < front + metres / DrivingLine.Spacing; i++)
            if ((line[i] - person.Place).OnGround().LengthSquared() < width * width)
                return MathF.Max(0, (i - front) * DrivingLine.Spacing - Distance);
        return float.PositiveInfinity;
    }
}
