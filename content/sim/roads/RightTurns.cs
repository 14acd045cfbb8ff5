using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Lets cars begin their right turns late. An even curve from lane to lane passes a metre from the
/// kerb, over which their sides and rear wheels would cut, and on the corner people wait.
/// </summary>
static class RightTurns
{
    /// <summary>Degrees. Less than this is a bend.</summary>
    public const float LeastTurn = 45;

    public static void Widen(RuntimeSegmentCustom crossing)
    {
        foreach (var path in crossing.AllPaths)
            if (TurnOf(path) > LeastTurn)
                Widen(path.Waypoints);
    }

    /// <summary>In degrees, positive to the right.</summary>
    public static float TurnOf(PathData path) =>
        Sim.Angles.Turn(path.Waypoints[1] - path.Waypoints[0], path.Waypoints[^1] - path.Waypoints[^2]);

    /// <summary>
    /// The curve has one control point, where both lanes would meet. With two there it stays
    /// nearer to them, and still doesn't leave them to the left, where others drive.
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
