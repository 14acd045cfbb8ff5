using System.Collections;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using PathData = Streethaul.Sim.Roads.Runtime.PathData;

namespace Streethaul.Content;

/// <summary>
/// Sends buses and lorries straight on where they can, else to the left: a bus that turns between streets of 7 metres needs the pavement
/// too, and most of all to the right. Nobody is sent back into a street right beside his own while he can go anywhere else.
/// </summary>
static class LongVehicles
{
    const int PiecesPerFrame = 100;

    /// <summary>
    /// Metres. Ordinary right turns have a radius of 4. On less than this cars go back and forth, in the way of all others.
    /// </summary>
    const float TightestRadius = 3;

    /// <summary>After the blind streets are marked, into which nobody can be sent.</summary>
    public static IEnumerator GuideSlowly(IReadOnlyList<TileRoads> tiles, RuntimeRoadManagerCustom manager)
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
            if (EffortOf(junction.AllPaths[i]) is var effort && effort < easiest && IsOpen(junction, junction.AllPaths[i], manager))
                easiest = effort;
        var graph = manager.Host.EntityWorld!.Entities.Singleton<PathGraphSystem.Singleton>();
        for (var i = arm.MinLocalPathIndex; i < arm.MaxLocalPathIndex; i++)
        {
            var way = junction.AllPaths[i];
            graph.SetGroup(junction.GetPathIndex(way), way.TrafficGroup & ~WhoAvoids(EffortOf(way), easiest));
        }
    }

    static TrafficGroupType WhoAvoids(Effort effort, Effort easiest)
    {
        if (effort <= easiest)
            return 0;
        return effort == Effort.Back ? (TrafficGroupType)(-1) : CityCars.LongVehicles;
    }

    static bool IsOpen(RuntimeSegmentCustom junction, PathData way, RuntimeRoadManagerCustom manager)
    {
        var lane = manager.GetTrafficNode(junction.Nodes[way.ConnectedNodeIndex], way.ConnectedLaneIndex, external: true);
        return manager.Host.EntityWorld!.Entities.TryRead(lane, out TrafficNodeSettingsComponent settings) && settings.Weight > 0;
    }

    enum Effort { Straight, Left, Right, Back }

    static Effort EffortOf(PathData way) => RightTurns.TurnOf(way) switch
    {
        var turn when RadiusOf(way, turn) < TightestRadius => Effort.Back,
        > RightTurns.LeastTurn => Effort.Right,
        < -RightTurns.LeastTurn => Effort.Left,
        _ => Effort.Straight,
    };

    static float RadiusOf(PathData way, float turn) =>
        Vector3.Distance(way.Waypoints[0], way.Waypoints[^1]) / (2 * MathF.Abs(MathF.Sin(float.DegreesToRadians(turn / 2))));
}
