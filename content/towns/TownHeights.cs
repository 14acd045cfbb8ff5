using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Finds roads that lie below the ground, or above the road to which they lead, and junctions that slope too much. A town has neither
/// tunnels nor bridges, nor steps.
/// </summary>
static class TownHeights
{
    /// <summary>Metres. Cars and people get over a lower step without harm.</summary>
    public const float MostStep = 0.3f;

    /// <summary>
    /// Metres between the highest and the lowest end of a junction. If it slopes more, cars and the posts of its lights tip over.
    /// </summary>
    const float MostTilt = 1;

    const float Tolerance = 0.1f; // metres

    /// <param name="ground">The height of the town's ground.</param>
    public static IEnumerable<TownMistake> FindMistakes(RoadParent roads, float ground)
    {
        foreach (var road in roads.Object.GetInChildren<RoadSegment>().Where(static road => road.Object.Name != Town.DeadEndName))
        {
            if (FindDepth(road, ground) is { } depth)
                yield return depth;
            if (FindTilt(road) is { } tilt)
                yield return tilt;
        }
        foreach (var node in roads.Object.GetInChildren<TrafficNode>().Where(static node => node.NodeIsMerged))
        {
            var (place, next) = (node.Transform.Position, node.MergeNode!.Transform.Position);
            if (Compare(place, NameOf(node), NameOf(node.MergeNode!), place.Y - next.Y) is { } step)
                yield return step;
        }
    }

    static TownMistake? FindDepth(RoadSegment road, float ground)
    {
        Vector3[] places = [.. PlacesOf(road.Object.GetInChildren<TrafficNode>())];
        return places.Length == 0 || places[0].Y >= ground - Tolerance ? null
            : new(places[0], $"{road.Object.Name} lies {ground - places[0].Y:0.#} m below the ground. Raise it.") { IsOfHeight = true };
    }

    static TownMistake? FindTilt(RoadSegment road)
    {
        Vector3[] ends = [.. PlacesOf(road.Object.GetInChildren<TrafficNode>().Where(IsEnd))];
        if (ends.Length <= 2 || ends[^1].Y - ends[0].Y <= MostTilt)
            return null;
        var text = $"{road.Object.Name} has an end {ends[^1].Y - ends[0].Y:0.#} m above another one. Give all its ends the same height.";
        return new(ends[^1], text) { IsOfHeight = true };

        static bool IsEnd(TrafficNode node) => node is { TrafficNodeType: TrafficNodeType.Default, LockPathAutoCreation: false };
    }

    /// <summary>Returns the places of nodes, the lowest first.</summary>
    static IEnumerable<Vector3> PlacesOf(IEnumerable<TrafficNode> nodes) =>
        nodes.Select(static node => node.Transform.Position).OrderBy(static place => place.Y);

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
