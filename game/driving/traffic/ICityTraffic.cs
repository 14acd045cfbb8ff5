using System.Numerics;

namespace Streethaul.Driving;

/// <summary>What the living city offers to vehicles that aren't its own. Set it as a service of the host.</summary>
public interface ICityTraffic
{
    /// <summary>Fills the list with the places round a point at which a lane leads into a junction.</summary>
    void FindStopLines(Vector3 center, float radius, List<StopLine> found);

    /// <summary>Fills the list with the lanes between the junctions round a point.</summary>
    void FindLanes(Vector3 center, float radius, List<LanePiece> found);

    /// <summary>Fills the list with the people near a point, those included who have been knocked down.</summary>
    void FindPeople(Vector3 center, float radius, List<PersonOnFoot> found);

    /// <summary>Takes away the cars that reach into a box. They are gone before anything moves again.</summary>
    void MakeRoom(Vector3 center, Vector3 size, Quaternion rotation);
}

public readonly record struct PersonOnFoot(Vector3 Place, Vector3 Velocity, bool CrossesRoad);

/// <summary>A straight piece of a lane, in driving direction.</summary>
public readonly record struct LanePiece(Vector3 From, Vector3 To)
{
    public float DistanceTo(Vector3 point)
    {
        var way = To - From;
        var along = Math.Clamp(Vector3.Dot(point - From, way) / MathF.Max(way.LengthSquared(), 0.01f), 0, 1);
        return Vector3.Distance(point, From + way * along);
    }
}

/// <param name="Direction">In which the lane leads there.</param>
/// <param name="SecondsLeft">Until the signal changes.</param>
public readonly record struct StopLine(Vector3 Place, Vector3 Direction, JunctionSignal Signal, float SecondsLeft)
{
    /// <summary>Metres to the side of the lane's middle at which somebody still crosses this line. Long vehicles swing out.</summary>
    const float HalfWidth = 5;

    /// <summary>Whether a step in the lane's direction leads over it.</summary>
    public bool IsCrossed(Vector3 from, Vector3 to)
    {
        return !IsBehind(from) && IsBehind(to) && Vector3.Cross(Direction, to - Place).Length() < HalfWidth;
    }

    public bool IsBehind(Vector3 point) => Vector3.Dot(point - Place, Direction) >= 0;
}

public enum JunctionSignal
{
    /// <summary>The junction has no lights.</summary>
    None,
    Green,
    Yellow,
    Red,
}
