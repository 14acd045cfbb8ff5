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
                var text = lanes[i].Crosses(lanes[j])
                    ? $"{lanes[i]} lies on {lanes[j]}: move them apart, or let their ends face each other"
                    : "";
                if (text != "" && known.Add(text))
                    yield return new(lanes[i].Middle, text);
            }
        }
    }

    sealed class Lane(Path path)
    {
        readonly RoadSegment? from = PieceOf(path.SourceTrafficNode), to = PieceOf(path.ConnectedTrafficNode ?? path.SourceTrafficNode);
        readonly Vector3[] points = path.WaypointPositionArray;
        readonly Bounds bounds = Bounds.Around(path.WaypointPositionArray);

        public Vector3 Middle => points[points.Length / 2];

        public bool Crosses(Lane other)
        {
            if (from == other.from || from == other.to || to == other.from || to == other.to || !bounds.Intersects(other.bounds))
                return false;
            PathHelper.GetPathIntersection(points, other.points, out var stretch, out _);
            return stretch >= 0;
        }

        public override string ToString() => $"{from?.Object.Name} at ({from?.Transform.Position.X:0}, {from?.Transform.Position.Z:0})";

        static RoadSegment? PieceOf(TrafficNode? node) => node?.Object.GetInParents<RoadSegment>();
    }
}
