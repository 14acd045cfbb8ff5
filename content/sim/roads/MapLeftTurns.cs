using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Moves the paths of left turns sideways, so that they don't touch the cars that turn beside them. A street 7 metres wide is too narrow
/// for both.
/// </summary>
static class MapLeftTurns
{
    /// <summary>
    /// Distance in metres by which a path's control point moves towards the kerb on the inside of its turn; negative for away from it. At
    /// lights, two oncoming cars turn left at the same time. Without lights only one of them turns at a time, and mostly meets cars that
    /// turn right at that kerb.
    /// </summary>
    const float AtLights = 0.5f, Elsewhere = -2.5f;

    public static void MakeRoom(RuntimeSegmentCustom junction)
    {
        foreach (var path in junction.AllPaths)
            if (MapRightTurns.TurnOf(path) < -MapRightTurns.LeastTurn)
                Shift(path.Waypoints, junction.TrafficLightEnabled ? AtLights : Elsewhere);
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
