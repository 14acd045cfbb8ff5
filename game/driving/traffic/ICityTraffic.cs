using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// What the running city offers to vehicles that aren't part of it, such as the player's truck. It is a service of the host.
/// </summary>
public interface ICityTraffic
{
    /// <summary>Fills the list with the stop lines near a point.</summary>
    void FindStopLines(Vector3 center, float radius, List<StopLine> found);

    /// <summary>Fills the list with the lanes near a point. Turns through junctions are left out.</summary>
    void FindLanes(Vector3 center, float radius, List<LanePiece> found);

    /// <summary>Fills the list with the people near a point, including those who have been knocked down.</summary>
    void FindPeople(Vector3 center, float radius, List<PersonOnFoot> found);

    /// <summary>
    /// Makes cars wait before turns that lead onto ground which a long vehicle needs. They wait for half a second, so this has to be called
    /// again and again while the vehicle needs the ground.
    /// </summary>
    /// <param name="places">Places that the middle of the vehicle will pass.</param>
    void KeepFree(IReadOnlyList<Vector3> places);

    /// <summary>Removes the cars that reach into a box, before anything moves again.</summary>
    void MakeRoom(Vector3 center, Vector3 size, Quaternion rotation);
}

public readonly record struct PersonOnFoot(Vector3 Place, Vector3 Velocity, bool CrossesRoad);

/// <summary>A straight piece of a lane, in driving direction.</summary>
public readonly record struct LanePiece(Vector3 From, Vector3 To)
{
    public Vector3 Direction => (To - From).Normalized();
    public Vector3 Nearest(Vector3 point) => LineMath.ProjectPointOnLineAndClamp(From, To, point);
    public float DistanceTo(Vector3 point) => Vector3.Distance(point, Nearest(point));
}

/// <param name="Direction">Direction in which the lane leads over the line.</param>
/// <param name="SecondsLeft">Seconds until the signal changes.</param>
public readonly record struct StopLine(Vector3 Place, Vector3 Direction, JunctionSignal Signal, float SecondsLeft)
{
    /// <summary>
    /// Metres from the middle of the lane within which a vehicle still crosses this line. It is wide because long vehicles swing out.
    /// </summary>
    const float HalfWidth = 5;

    /// <summary>Whether a movement from one point to the other crosses the line in the lane's direction.</summary>
    public bool IsCrossed(Vector3 from, Vector3 to)
    {
        return !IsPassedBy(from) && IsPassedBy(to) && Vector3.Cross(Direction, to - Place).Length() < HalfWidth;
    }

    public bool IsPassedBy(Vector3 point) => Vector3.Dot(point - Place, Direction) >= 0;
}

public enum JunctionSignal
{
    /// <summary>The junction has no lights.</summary>
    None,
    Green,
    Yellow,
    Red,
}
