using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Lists the settings of a road piece that the user can change, beginning with its position.</summary>
static class PieceSettings
{
    public static IReadOnlyList<ToolSettings> Of(RoadSegmentCreator piece, RoadEditor editor)
    {
        var place = new PlaceSettings(piece.Transform);
        var lanes = (piece.laneCount, piece.subLaneCount);
        List<ToolSettings> settings =
        [
            new(piece.Object.Name, place, () =>
            {
                place.ApplyTo(piece.Transform);
                NodeMoves.LetNeighboursFollow(piece);
                editor.MarkChanged<PiecesPart>();
            }),
            new("Road", piece, () =>
            {
                if (lanes != (piece.laneCount, piece.subLaneCount))
                    TownPieces.MakeRoom(piece);
                Recalculate(piece, editor);
            }),
        ];
        if (piece.Get<Roundabout>() is { } roundabout)
            settings.Insert(1, new("Roundabout", roundabout, () => Recalculate(piece, editor)));
        return settings;
    }

    static void Recalculate(RoadSegmentCreator piece, RoadEditor editor)
    {
        piece.Recalculate();
        EditorPieces.Finish(piece);
        editor.MarkChanged<PiecesPart>();
    }
}

/// <summary>The position and direction of an object in a form that is easy to edit.</summary>
sealed class PlaceSettings(Transform transform)
{
    /// <summary>Metres east, up and north.</summary>
    public Vector3 Place = transform.Position;

    /// <summary>Direction in degrees, clockwise from north.</summary>
    public float Yaw = Rotations.Degrees(MathF.Atan2(transform.Forward.X, transform.Forward.Z));

    public void ApplyTo(Transform target) => target.Place(Place, RotationOf(target));

    /// <summary>Returns the rotation of the target as it is, unless the user has changed the direction.</summary>
    public Quaternion RotationOf(Transform target)
    {
        var before = Rotations.Degrees(MathF.Atan2(target.Forward.X, target.Forward.Z));
        return MathF.Abs(Yaw - before) > 0.01f ? Rotations.Yaw(Yaw) : target.Rotation;
    }
}
