using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Gives cars that turn left room on the side on which others turn beside them. Across a street of 7 metres there is too little for both.
/// </summary>
static class LeftTurns
{
    /// <summary>
    /// Metres by which the turn's control point moves towards the corner round which it leads. Where lights rule, two that come
    /// towards each other turn left at once. Elsewhere they take turns, and most often meet somebody who turns right at that corner.
    /// </summary>
    const float AtLights = 0.5f, Elsewhere = -2.5f;

    public static void MakeRoom(RuntimeSegmentCustom crossing)
    {
        foreach (var path in crossing.AllPaths)
            if (RightTurns.TurnOf(path) < -RightTurns.LeastTurn)
                Shift(path.Waypoints, crossing.TrafficLightEnabled ? AtLights : Elsewhere);
    }

    static void Shift(List<Vector3> turn, float distance)
    {
        var toCorner = Vector3.Normalize(turn[0] + turn[^1] - 2 * turn[turn.Count / 2]);
        for (var i = 1; i < turn.Count - 1; i++)
        {
            var t = i / (turn.Count - 1f);
            turn[i] += 2 * t * (1 - t) * distance * toCorner;
        }
    }
}
