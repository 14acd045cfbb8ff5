using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Moves the paths of left turns sideways, so that they don't touch the cars that turn beside them. A street 7 metres wide is too narrow
/// for both.
/// </summary>
static class MapLeftTurns
{
    // Distances in metres by which a path's control point moves towards the kerb on the inside of its turn; negative for away from it.

    /// <summary>At lights, two oncoming cars turn left at the same time.</summary>
    const float ShiftAtLights = 0.5f;

    /// <summary>Without lights, only one car turns left at a time, and mostly meets cars that turn right at that kerb.</summary>
    const float ShiftWithoutLights = -2.5f;

    public static void MakeRoom(RuntimeSegmentCustom junction)
    {
        foreach (var path in junction.AllPaths)
            if (MapRightTurns.TurnOf(path) < -MapRightTurns.LeastTurn)
                Shift(path.Waypoints, junction.TrafficLightEnabled ? ShiftAtLights : ShiftWithoutLights);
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
