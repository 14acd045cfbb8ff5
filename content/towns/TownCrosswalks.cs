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
            var one = crosswalk.pedestrianNode1!;
            var other = crosswalk.pedestrianNode2!;
            List<Path> across = [.. paths.Where(path => LeadsOver(path, one.Transform.Position, other.Transform.Position))];
            foreach (var end in (PedestrianNode[])[one, other])
                end.Object.Add<PedestrianCrosswalkNodeAuthoring>(c => c.paths = across);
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
