using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Finds pieces of road that overlap though they aren't joined.</summary>
static class TownOverlaps
{
    /// <summary>Returns one mistake for each two pieces that overlap.</summary>
    /// <param name="origin">Positions are given in metres from here.</param>
    public static IEnumerable<TownMistake> Find(RoadParent roads, Vector3 origin = default)
    {
        Lane[] lanes = [.. TownPieces.PathsOf(roads).Select(path => new Lane(path, origin))];
        HashSet<string> known = [];
        for (var i = 0; i < lanes.Length; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var text = lanes[i].Crosses(lanes[j]) ? Describe(lanes[i], lanes[j]) : "";
                if (text != "" && known.Add(text))
                    yield return new(lanes[i].Middle, text);
            }
        }
    }

    /// <summary>Dead ends are added by the town itself, so its author doesn't know them by name.</summary>
    static string Describe(Lane lane, Lane other) =>
        lane.IsDeadEnd ? $"Cars can't turn round at {lane}, because of {other}"
        : other.IsDeadEnd ? Describe(other, lane)
        : $"{lane} lies on {other}: move them apart, or let their ends face each other";

    sealed class Lane(Path path, Vector3 origin)
    {
        const float Joint = 0.3f; // metres

        readonly RoadSegment? from = PieceOf(path.SourceTrafficNode), to = PieceOf(path.ConnectedTrafficNode ?? path.SourceTrafficNode);
        readonly Vector3[] points = path.WaypointPositionArray;
        readonly Bounds bounds = Bounds.Around(path.WaypointPositionArray);

        public bool IsDeadEnd => from?.Object.Name == Town.DeadEndName;
        public Vector3 Middle => points[points.Length / 2];

        public bool Crosses(Lane other)
        {
            if (from == other.from || from == other.to || to == other.from || to == other.to || !bounds.Intersects(other.bounds))
                return false;
            var intersection = PathHelper.GetPathIntersection(points, other.points, out var stretch, out _);
            return stretch >= 0 && !(EndsAt(intersection) && other.EndsAt(intersection));
        }

        /// <summary>Two lanes that meet at their ends are joined. Their ends may miss each other by a few centimetres.</summary>
        bool EndsAt(Vector3 intersection) =>
            Vector3.Distance(points[0], intersection) < Joint || Vector3.Distance(points[^1], intersection) < Joint;

        public override string ToString()
        {
            if (from is null)
                return "a road";
            var place = TownMistake.Describe(from.Transform.Position - origin);
            return IsDeadEnd || from.Get<RoadSegmentCreator>() is not { } piece
                ? $"the open end at {place}"
                : $"{piece.Object.Name} at {place} ({TownPiece.LengthOf(piece):0} m long)";
        }

        static RoadSegment? PieceOf(TrafficNode? node) => node?.Object.GetInParents<RoadSegment>();
    }
}
