using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Finds pieces of road that lie on top of each other, though nothing joins them.</summary>
static class TownOverlaps
{
    /// <summary>Once for each two pieces, with the names of both.</summary>
    public static IEnumerable<TownMistake> Find(RoadParent roads)
    {
        Lane[] lanes = [.. TownPieces.PathsOf(roads).Select(path => new Lane(path))];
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

    /// <summary>Nobody has laid a dead end himself, so he wouldn't know it by its name.</summary>
    static string Describe(Lane lane, Lane other) =>
        lane.IsDeadEnd ? $"Cars can't turn round at the open end at {lane.Place}, because of {other}"
        : other.IsDeadEnd ? Describe(other, lane)
        : $"{lane} lies on {other}: move them apart, or let their ends face each other";

    sealed class Lane(Path path)
    {
        const float Joint = 0.3f; // metres

        readonly RoadSegment? from = PieceOf(path.SourceTrafficNode), to = PieceOf(path.ConnectedTrafficNode ?? path.SourceTrafficNode);
        readonly Vector3[] points = path.WaypointPositionArray;
        readonly Bounds bounds = Bounds.Around(path.WaypointPositionArray);

        public bool IsDeadEnd => from?.Object.Name == Town.DeadEndName;
        public string Place => $"({from?.Transform.Position.X:0}, {from?.Transform.Position.Z:0})";
        public Vector3 Middle => points[points.Length / 2];

        public bool Crosses(Lane other)
        {
            if (from == other.from || from == other.to || to == other.from || to == other.to || !bounds.Intersects(other.bounds))
                return false;
            var crossing = PathHelper.GetPathIntersection(points, other.points, out var stretch, out _);
            return stretch >= 0 && !(EndsAt(crossing) && other.EndsAt(crossing));
        }

        /// <summary>One lane leads on from another there, and they may miss each other by a hair.</summary>
        bool EndsAt(Vector3 crossing) =>
            Vector3.Distance(points[0], crossing) < Joint || Vector3.Distance(points[^1], crossing) < Joint;

        public override string ToString() => IsDeadEnd ? $"the open end at {Place}" : $"{from?.Object.Name} at {Place}";

        static RoadSegment? PieceOf(TrafficNode? node) => node?.Object.GetInParents<RoadSegment>();
    }
}
