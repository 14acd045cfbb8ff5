using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Closes lanes that lie on those of other streets. Between crossings cars look only at others on their own lane, so
/// two such lanes would lead them into each other. The map draws some links within the asphalt of another street,
/// mostly where both are one-way in truth. Some links only end there, and a car that waits at
/// such an end stands on the other lane. A lane that is the only way to somewhere stays open.
/// </summary>
sealed class SharedAsphalt
{
    /// <summary>Metres between two lanes on which cars touch each other.</summary>
    const float Touching = 2.2f;

    /// <summary>Metres between the places at which lanes are compared.</summary>
    const float Step = 2;

    /// <summary>A lane is closed that shares more of its length than this.</summary>
    const float MostShared = 0.3f;

    /// <summary>Metres at both ends of a lane that don't count as shared: near a crossing, lanes that meet in it overlap anyway.</summary>
    const float FromCrossings = 6;

    readonly LaneLinks links;
    readonly List<Lane> lanes = [];

    /// <summary>
    /// PERF: a tile has nearly as many cells as places, so those of a cell hang on
    /// each other, from the newest to the oldest, instead of in a list.
    /// </summary>
    readonly List<(Vector2 Place, Lane Lane, int Next)> places = [];
    readonly Dictionary<(int, int), int> newestInCell = [];

    /// <summary>Before the roads come into the world.</summary>
    public static void Close(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        var asphalt = new SharedAsphalt(roads);
        asphalt.CloseLanes();
        asphalt.CloseLanesThatEndOnOthers();
    }

    SharedAsphalt(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        links = new LaneLinks(roads);
        foreach (var road in roads)
            if (road.StraightRoad)
                foreach (var node in road.Nodes)
                    for (var i = node.MinLocalPathIndex; i < node.MaxLocalPathIndex; i++)
                        Add(new Lane(road.AllPaths[i], node));
    }

    void Add(Lane lane)
    {
        if (lane.Path.External)
            return;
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
    /// The lane that shares most goes first. Then others may share less, but
    /// never more, so each is only looked at again when its turn comes.
    /// </summary>
    void CloseLanes()
    {
        var crowded = new PriorityQueue<Lane, (float Share, int Order)>();
        for (var i = 0; i < lanes.Count; i++)
            if (ShareOf(lanes[i]) is var share and > MostShared)
                crowded.Enqueue(lanes[i], (-share, i));
        while (crowded.TryDequeue(out var lane, out var turn))
        {
            var share = ShareOf(lane);
            if (share <= MostShared)
                continue;
            if (-share > turn.Share)
                crowded.Enqueue(lane, (-share, turn.Order));
            else if (links.CanDoWithout(lane.Path))
                lane.Close();
        }
    }

    void CloseLanesThatEndOnOthers()
    {
        foreach (var lane in lanes)
            if (!lane.IsClosed && IsShared(lane.End, lane, FromCrossings) && links.CanDoWithout(lane.Path))
                lane.Close();
    }

    float ShareOf(Lane lane) => lane.Places.Count(place => IsShared(place, lane)) / (float)lane.Places.Count;

    /// <param name="fromEnds">Metres at both ends of the other lanes that don't count.</param>
    bool IsShared(Vector2 place, Lane lane, float fromEnds = 0)
    {
        var (x, y) = CellOf(place);
        for (var i = x - 1; i <= x + 1; i++)
            for (var j = y - 1; j <= y + 1; j++)
                for (var at = newestInCell.GetValueOrDefault((i, j), -1); at >= 0; at = places[at].Next)
                    if (places[at] is var other && other.Lane.Start.Owner != lane.Start.Owner && !other.Lane.IsClosed
                        && Vector2.Distance(other.Place, place) < Touching
                        && other.Lane.IsAwayFromEnds(other.Place, fromEnds))
                        return true;
        return false;
    }

    static (int X, int Y) CellOf(Vector2 place) => ((int)MathF.Floor(place.X / Touching), (int)MathF.Floor(place.Y / Touching));

    /// <summary>A lane between two crossings.</summary>
    sealed class Lane(PathData path, TrafficNodeData start)
    {
        public readonly PathData Path = path;
        public readonly TrafficNodeData Start = start;
        public readonly List<Vector2> Places = [.. PlacesAlong(path.Waypoints)];
        public readonly Vector2 End = OnMap(path.Waypoints[^1]);

        public bool IsClosed => Start.Weight == 0;

        public bool IsAwayFromEnds(Vector2 place, float metres) =>
            metres == 0 || Vector2.Distance(place, Places[0]) > metres && Vector2.Distance(place, End) > metres;

        public void Close()
        {
            Start.Weight = 0;
            Start.ChanceToSpawn = 0;
        }

        static IEnumerable<Vector2> PlacesAlong(List<Vector3> line)
        {
            var next = 0f;
            for (var i = 1; i < line.Count; i++)
            {
                var from = line[i - 1];
                var way = line[i] - line[i - 1];
                var length = way.Length();
                for (; next < length; next += Step)
                    yield return OnMap(from + way * (next / length));
                next -= length;
            }
        }

        static Vector2 OnMap(Vector3 point) => new(point.X, point.Z);
    }
}
