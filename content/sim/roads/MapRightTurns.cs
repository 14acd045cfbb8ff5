using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Makes cars begin their right turns late. An even curve from lane to lane passes the kerb at a distance of one metre: the sides and rear
/// wheels of cars would cut the corner, where pedestrians wait.
/// </summary>
static class MapRightTurns
{
    /// <summary>Smallest angle of a turn in degrees. A path with a smaller one only bends.</summary>
    public const float LeastTurn = 45;

    /// <summary>
    /// The speed limit in km/h of these turns. Cars would get slower anyway, because their front wheels would slide, but without braking.
    /// </summary>
    const float SpeedLimit = 14;

    public static void Widen(RuntimeSegmentCustom junction)
    {
        foreach (var path in junction.AllPaths)
            if (TurnOf(path) > LeastTurn)
            {
                Widen(path.Waypoints);
                path.SetSpeedLimitByKmh(SpeedLimit);
            }
    }

    /// <summary>Returns the angle of a path's turn in degrees. It is positive to the right.</summary>
    public static float TurnOf(PathData path) =>
        Sim.Angles.Turn(path.Waypoints[1] - path.Waypoints[0], path.Waypoints[^1] - path.Waypoints[^2]);

    /// <summary>
    /// Moves a turn nearer to the corner at which its two lanes would meet. The original curve has one control point, which lies there. A
    /// curve with two control points there stays nearer to the lanes, and still doesn't reach into the lanes on their left.
    /// </summary>
    static void Widen(List<Vector3> turn)
    {
        var start = turn[0];
        var end = turn[^1];
        var corner = 2 * turn[turn.Count / 2] - (start + end) / 2;
        for (var i = 1; i < turn.Count - 1; i++)
        {
            var t = i / (turn.Count - 1f);
            turn[i] = Sim.Bezier.CalculateQuadBezierPoint(t, start, corner, corner, end);
        }
    }
}
