using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using PathData = Streethaul.Sim.Roads.Runtime.PathData;

namespace Streethaul.Content;

/// <summary>
/// Tells which vehicles avoid which turns. Buses and lorries drive straight on where possible, and otherwise to the left: a bus that turns
/// between streets 7 metres wide also needs the pavement, above all on a right turn. All cars avoid turns that are too tight if there is an
/// easier one.
/// </summary>
static class HardTurns
{
    /// <summary>
    /// Smallest radius in metres of a turn that cars can drive without backing up and blocking all others. Ordinary right turns have a
    /// radius of 4.
    /// </summary>
    const float TightestRadius = 3;

    public enum Effort { Straight, Left, Right, Back }

    /// <summary>Returns the effort of the easiest turn. If there is none, all are equally good.</summary>
    public static Effort FindEasiest(IEnumerable<PathData> turns) => turns.Select(EffortOf).DefaultIfEmpty(Effort.Back).Min();

    public static TrafficGroupType GroupsThatAvoid(PathData turn, Effort easiest)
    {
        var effort = EffortOf(turn);
        if (effort <= easiest)
            return 0;
        return effort == Effort.Back ? (TrafficGroupType)(-1) : CityCars.LongVehicles;
    }

    static Effort EffortOf(PathData path) => MapRightTurns.TurnOf(path) switch
    {
        var turn when RadiusOf(path, turn) < TightestRadius => Effort.Back,
        > MapRightTurns.LeastTurn => Effort.Right,
        < -MapRightTurns.LeastTurn => Effort.Left,
        _ => Effort.Straight,
    };

    static float RadiusOf(PathData path, float turn) =>
        Vector3.Distance(path.Waypoints[0], path.Waypoints[^1]) / (2 * MathF.Abs(MathF.Sin(float.DegreesToRadians(turn / 2))));
}
