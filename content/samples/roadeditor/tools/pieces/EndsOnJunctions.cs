using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// Finds open ends that lie on a junction, and open arms of junctions that lie on a road. They look joined, but no car gets across.
/// <see cref="RoadCrossing"/> finds where two plain roads meet.
/// </summary>
static class EndsOnJunctions
{
    /// <summary>
    /// Metres from the middle of a lane within which an end looks joined: half a lane, and a gap that the asphalt closes.
    /// </summary>
    const float Reach = TownPieces.LaneWidth / 2 + 2;

    sealed class Lane(Path path)
    {
        readonly Bounds bounds = Bounds.Around(path.WaypointPositionArray);

        public RoadSegmentCreator? Piece { get; } = EditedNetwork.PieceOf(path);

        public bool IsNear(Vector3 place) =>
            MathF.Abs(place.X - bounds.Center.X) < bounds.Size.X / 2 + Reach
            && MathF.Abs(place.Z - bounds.Center.Z) < bounds.Size.Z / 2 + Reach
            && Vector3.Distance(PathHelper.GetAttachPoint(path, place).OnGround(), place.OnGround()) < Reach;
    }

    /// <summary>Returns one such place for each pair of pieces.</summary>
    public static IEnumerable<Vector3> Find(EditedNetwork network)
    {
        var lanes = network.Paths.Select(static path => new Lane(path)).Where(static lane => lane.Piece is not null)
            .ToLookup(static lane => lane.Piece!);
        var roads = network.Pieces.Where(RoadJunction.CanSplit).ToHashSet();
        HashSet<(RoadSegmentCreator, RoadSegmentCreator)> known = [];
        foreach (var end in TownEnds.FindOpen(network.Roads))
        {
            var place = end.Transform.Position;
            foreach (var other in lanes)
            {
                if (EditedNetwork.PieceOf(end) is not { } piece || piece == other.Key || roads.Contains(piece) && roads.Contains(other.Key))
                    continue;
                if (!known.Contains((other.Key, piece)) && other.Any(lane => lane.IsNear(place)) && known.Add((piece, other.Key)))
                    yield return place;
            }
        }
    }

    public static void Draw(Vector3 place, RoadEditor editor)
    {
        EditorMarks.Mistake(place);
        editor.Label(place + new Vector3(0, 0, 9), "not joined");
    }
}
