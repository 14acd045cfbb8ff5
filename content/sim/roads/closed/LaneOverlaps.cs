using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Finds lanes that overlap those of other streets. Between junctions, cars see only others on their own lane, so on two such lanes they
/// would collide. The map draws some links inside the asphalt of another street, mostly where both are one-way in reality. Some links only
/// end there, and a car that waits at such an end stands on the other lane.
/// </summary>
sealed class LaneOverlaps
{
    /// <summary>Distance in metres between two lanes at which cars on them touch each other.</summary>
    const float TouchingDistance = 2.2f;

    /// <summary>Distance in metres between the points at which lanes are compared.</summary>
    const float Step = 2;

    /// <summary>A lane is crowded if more than this share of its length overlaps others.</summary>
    const float MostShared = 0.3f;

    /// <summary>
    /// Metres at both ends of a lane where it may touch the end of another lane, because all lanes that meet at a junction overlap there.
    /// </summary>
    const float NearJunctions = 6;

    readonly List<Lane> lanes = [];

    /// <summary>
    /// PERF: there are nearly as many cells as points, so a list for each cell would be slow. Instead, the points of a cell are linked to
    /// each other, from the newest to the oldest.
    /// </summary>
    readonly List<(Vector2 Place, Lane Lane, int Next)> places = [];
    readonly Dictionary<(int, int), int> newestInCell = [];

    public LaneOverlaps(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        foreach (var road in roads)
            if (road.StraightRoad)
                foreach (var node in road.Nodes)
                    foreach (var path in LaneLinks.PathsFrom(node))
                        Add(new Lane(path, node));
    }

    void Add(Lane lane)
    {
        lanes.Add(lane);
        foreach (var place in lane.Places)
        {
            var cell = CellOf(place);
            var next = newestInCell.GetValueOrDefault(cell, -1);
            newestInCell[cell] = places.Count;
            places.Add((place, lane, next));
        }
    }

    /// <summary>
    /// Begins with the lane that shares most. The caller may close each lane that it gets. Afterwards others may share less, but never
    /// more. So the share of a lane is calculated again only when the lane is next in the queue.
    /// </summary>
    public IEnumerable<(TrafficNodeData Start, PathData Path)> FindCrowded()
    {
        var crowded = new PriorityQueue<Lane, (float Share, int Order)>();
        for (var i = 0; i < lanes.Count; i++)
        {
            var share = ShareOf(lanes[i]);
            if (share > MostShared)
                crowded.Enqueue(lanes[i], (-share, i));
        }
        while (crowded.TryDequeue(out var lane, out var queued))
        {
            var share = ShareOf(lane);
            if (share <= MostShared)
                continue;
            if (-share > queued.Share)
                crowded.Enqueue(lane, (-share, queued.Order));
            else
                yield return (lane.Start, lane.Path);
        }
    }

    public IEnumerable<(TrafficNodeData Start, PathData Path)> FindEndsOnOthers() =>
        from lane in lanes
        where !lane.IsClosed && IsShared(lane.End, lane, NearJunctions)
        select (lane.Start, lane.Path);

    float ShareOf(Lane lane) => lane.Places.Count(place => IsShared(place, lane)) / (float)lane.Places.Count;

    /// <param name="fromEnds">Metres at both ends of the other lanes that don't count as shared.</param>
    bool IsShared(Vector2 place, Lane lane, float fromEnds = 0)
    {
        var (x, y) = CellOf(place);
        for (var i = x - 1; i <= x + 1; i++)
            for (var j = y - 1; j <= y + 1; j++)
                for (var at = newestInCell.GetValueOrDefault((i, j), -1); at >= 0; at = places[at].Next)
                {
                    var other = places[at];
                    if (other.Lane.Start.Owner != lane.Start.Owner && !other.Lane.IsClosed
                        && Vector2.Distance(other.Place, place) < TouchingDistance
                        && other.Lane.IsAwayFromEnds(other.Place, fromEnds))
                        return true;
                }
        return false;
    }

    static (int X, int Y) CellOf(Vector2 place) =>
        ((int)MathF.Floor(place.X / TouchingDistance), (int)MathF.Floor(place.Y / TouchingDistance));

    /// <summary>A lane of a street, not of a junction.</summary>
    sealed class Lane(PathData path, TrafficNodeData start)
    {
        public readonly PathData Path = path;
        public readonly TrafficNodeData Start = start;
        public readonly List<Vector2> Places = [.. PlacesAlong(path.Waypoints)];
        public readonly Vector2 End = OnMap(path.Waypoints[^1]);

        public bool IsClosed => Start.WhyClosed is not null;

        public bool IsAwayFromEnds(Vector2 place, float metres) =>
            metres == 0 || Vector2.Distance(place, Places[0]) > metres && Vector2.Distance(place, End) > metres;

        static IEnumerable<Vector2> PlacesAlong(List<Vector3> line)
        {
            var next = 0f;
            for (var i = 1; i < line.Count; i++)
            {
                var from = line[i - 1];
                var piece = line[i] - line[i - 1];
                var length = piece.Length();
                for (; next < length; next += Step)
                    yield return OnMap(from + piece * (next / length));
                next -= length;
            }
        }

        static Vector2 OnMap(Vector3 point) => new(point.X, point.Z);
    }
}
