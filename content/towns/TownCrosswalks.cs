using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Tells pedestrians at crosswalks without lights for which cars they have to wait.</summary>
static class TownCrosswalks
{
    /// <summary>Distance in metres. Cars on a path this close to a crosswalk are about to drive over it.</summary>
    const float Reach = 3;

    public static void SetWatchedPaths(RoadParent roads)
    {
        Path[] paths = [.. TownPieces.PathsOf(roads)];
        foreach (var crosswalk in roads.Object.GetInChildren<TrafficNodeCrosswalk>()
            .Where(c => c.HasConnection && c.GetLight() is not { TrafficLightCrossroad.HasLights: true }).ToArray())
        {
            PedestrianNode[] ends = [crosswalk.pedestrianNode1!, crosswalk.pedestrianNode2!];
            List<Path> across = [.. paths.Where(path => LeadsOver(path, ends[0].Transform.Position, ends[1].Transform.Position))];
            foreach (var end in ends.Concat(PutOthersOn(crosswalk, ends)))
                end.Object.Add<PedestrianCrosswalkNodeAuthoring>(c => c.paths = across);
        }
    }

    /// <summary>
    /// Where two pieces meet, people use the nodes of only one of them, and that may be the one without a crosswalk. So its nodes are put
    /// on the ends of the crosswalk. Otherwise, people would cross beside it.
    /// </summary>
    static IEnumerable<PedestrianNode> PutOthersOn(TrafficNodeCrosswalk crosswalk, PedestrianNode[] ends)
    {
        if (crosswalk.MergeCrosswalk is not { HasConnection: false })
            yield break;
        foreach (var end in ends)
        {
            if (end.TryToGetMergeNode() is not { } other)
                continue;
            other.Transform.Position = end.Transform.Position;
            yield return other;
        }
    }

    static bool LeadsOver(Path path, Vector3 from, Vector3 to)
    {
        var line = path.WaypointPositionArray;
        var steps = (int)MathF.Ceiling(Vector3.Distance(from, to));
        for (var step = 0; step <= steps; step++)
        {
            var place = Vector3.Lerp(from, to, step / (float)steps);
            for (var i = 1; i < line.Length; i++)
                if (Vector3.Distance(Math3d.ProjectPointOnLineSegment(line[i - 1], line[i], place), place) < Reach)
                    return true;
        }
        return false;
    }
}
