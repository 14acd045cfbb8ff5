using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Finds roads that lie below the ground, or above the road to which they lead. A town has neither tunnels nor bridges, nor steps.
/// </summary>
static class TownHeights
{
    /// <summary>Metres. Cars and people get over a lower step without harm.</summary>
    public const float MostStep = 0.3f;

    const float Tolerance = 0.1f; // metres

    /// <param name="ground">The height of the town's ground.</param>
    public static IEnumerable<TownMistake> FindMistakes(RoadParent roads, float ground)
    {
        var nodes = roads.Object.GetInChildren<TrafficNode>();
        foreach (var road in nodes.ToLookup(NameOf).Where(static road => road.Key != Town.DeadEndName))
        {
            var lowest = road.Select(static node => node.Transform.Position).MinBy(static place => place.Y);
            if (lowest.Y < ground - Tolerance)
                yield return new(lowest, $"{road.Key} lies {ground - lowest.Y:0.#} m below the ground. Raise it.") { IsOfHeight = true };
        }
        foreach (var node in nodes.Where(static node => node.NodeIsMerged))
        {
            var (place, next) = (node.Transform.Position, node.MergeNode!.Transform.Position);
            if (Compare(place, NameOf(node), NameOf(node.MergeNode!), place.Y - next.Y) is { } step)
                yield return step;
        }
    }

    static string NameOf(TrafficNode node) => node.Object.GetInParents<RoadSegment>()?.Object.Name ?? "A road";

    /// <summary>Describes a place where one road lies above another one. Null if both have nearly the same height there.</summary>
    /// <param name="above">Metres from the other road up to the first one.</param>
    public static TownMistake? Compare(Vector3 place, string road, string other, float above)
    {
        if (MathF.Abs(above) <= MostStep)
            return null;
        var (upper, lower) = above > 0 ? (road, other) : (other, road);
        return new(place, $"{upper} lies {MathF.Abs(above):0.#} m above {lower}. Give both the same height there, or move one away.")
        {
            IsOfHeight = true,
        };
    }

    /// <summary>Returns the point of a line that is nearest to a place as seen from above.</summary>
    public static Vector3 NearestTo(Vector3 place, Vector3[] line)
    {
        place = place.OnGround();
        var nearest = line[0];
        for (var i = 1; i < line.Length; i++)
        {
            var along = (line[i] - line[i - 1]).OnGround();
            var share = Vector3.Dot(place - line[i - 1], along) / MathF.Max(along.LengthSquared(), Vectors.ShortestDirection);
            var point = Vector3.Lerp(line[i - 1], line[i], Math.Clamp(share, 0, 1));
            if (Vector3.DistanceSquared(point.OnGround(), place) < Vector3.DistanceSquared(nearest.OnGround(), place))
                nearest = point;
        }
        return nearest;
    }
}
