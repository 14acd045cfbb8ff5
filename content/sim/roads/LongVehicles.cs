using System.Collections;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using PathData = Streethaul.Sim.Roads.Runtime.PathData;

namespace Streethaul.Content;

/// <summary>
/// Sends buses and lorries straight on where possible, and otherwise to the left: a bus that turns between streets 7 metres wide also needs
/// the pavement, above all on a right turn. All cars avoid turns that are too tight if there is an easier one.
/// </summary>
static class LongVehicles
{
    const int PiecesPerFrame = 100;

    /// <summary>
    /// Smallest radius in metres of a turn that cars can drive without backing up and blocking all others. Ordinary right turns have a
    /// radius of 4.
    /// </summary>
    const float TightestRadius = 3;

    /// <summary>Runs after dead-end streets are closed, because no car can be sent into those.</summary>
    public static IEnumerator GuideSlowly(IReadOnlyList<MapTileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        foreach (var some in tiles.SelectMany(tile => tile.Pieces).Where(piece => piece.LightCrossroad).Chunk(PiecesPerFrame))
        {
            foreach (var junction in some)
                if (junction.TakenPaths is not null)
                    foreach (var arm in junction.Nodes)
                        Guide(junction, arm, manager);
            yield return null;
        }
    }

    static void Guide(RuntimeSegmentCustom junction, TrafficNodeData arm, RuntimeRoadManagerCustom manager)
    {
        var easiest = Effort.Back;
        for (var i = arm.MinLocalPathIndex; i < arm.MaxLocalPathIndex; i++)
        {
            var effort = EffortOf(junction.AllPaths[i]);
            if (effort < easiest && IsOpen(junction, junction.AllPaths[i], manager))
                easiest = effort;
        }
        var graph = manager.Host.EntityWorld!.Entities.Singleton<PathGraphSystem.Singleton>();
        for (var i = arm.MinLocalPathIndex; i < arm.MaxLocalPathIndex; i++)
        {
            var turn = junction.AllPaths[i];
            graph.SetGroup(junction.GetPathIndex(turn), turn.TrafficGroup & ~GroupsThatAvoid(EffortOf(turn), easiest));
        }
    }

    static TrafficGroupType GroupsThatAvoid(Effort effort, Effort easiest)
    {
        if (effort <= easiest)
            return 0;
        return effort == Effort.Back ? (TrafficGroupType)(-1) : CityCars.LongVehicles;
    }

    static bool IsOpen(RuntimeSegmentCustom junction, PathData turn, RuntimeRoadManagerCustom manager)
    {
        var lane = manager.GetTrafficNode(junction.Nodes[turn.ConnectedNodeIndex], turn.ConnectedLaneIndex, external: true);
        return manager.Host.EntityWorld!.Entities.TryRead(lane, out TrafficNodeSettingsComponent settings) && settings.Weight > 0;
    }

    enum Effort { Straight, Left, Right, Back }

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
