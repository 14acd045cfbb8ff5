using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Shows the lanes of a piece at the position where a click would place it.</summary>
sealed class PiecePreview(RoadEditor editor)
{
    static readonly Color color = Look.Accent.WithAlpha(0.6f);

    /// <summary>Position far from all roads, where the piece is created for a moment to find its lanes.</summary>
    public static readonly Vector3 Aside = new(9000, 0, 9000);

    PieceRecord? shown;
    Vector3[][] lanes = [];
    Vector3[] middle = [];
    PieceEnd[] ends = [];

    public PieceEnd[] EndsOf(PieceRecord record)
    {
        Prepare(record);
        return ends;
    }

    public void Draw(PieceRecord record, Vector3 place, Quaternion rotation)
    {
        Prepare(record);
        foreach (var lane in lanes)
            GroundGizmos.Line([.. lane.Select(point => place + Vector3.Transform(point, rotation))], TownPieces.LaneWidth - 0.4f, color);
    }

    /// <summary>Returns the middle of the road at this position. Null for a piece that isn't a road between two ends.</summary>
    public Vector3[]? MiddleOf(PieceRecord record, Vector3 place, Quaternion rotation)
    {
        Prepare(record);
        return middle.Length < 2 ? null : [.. middle.Select(point => place + Vector3.Transform(point, rotation))];
    }

    void Prepare(PieceRecord record)
    {
        if (shown == record)
            return;
        shown = record;
        var piece = editor.Pieces.Read(record with { Number = 0, Position = Aside, Rotation = Quaternion.Identity }, editor.Network);
        lanes = [.. piece.createdTrafficNodes.SelectMany(static node => node.Lanes).SelectMany(static lane => lane.paths)
            .Select(static path => path.WaypointPositions.Select(static point => point - Aside).ToArray())];
        ends = PieceEnd.Of(piece);
        middle = RoadJunction.CanSplit(piece) ? [.. RoadJunction.MiddleOf(piece).Select(static point => point - Aside)] : [];
        editor.Network.Remove(piece);
    }
}
