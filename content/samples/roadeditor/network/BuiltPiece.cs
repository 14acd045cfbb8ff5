using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>Remembers the original state of a piece that was generated from a drawn line.</summary>
sealed class BuiltPiece : SceneComponent
{
    string originalHash = "";

    /// <summary>Returns whether the user has changed the piece since it was generated.</summary>
    public static bool IsChanged(RoadSegmentCreator piece, PiecesPart pieces, EditedNetwork network) =>
        piece.Get<BuiltPiece>() is { } first && first.originalHash != Describe(piece, pieces, network);

    /// <summary>
    /// Returns null for a piece without a link to a drawn line: it was laid directly, or the link was removed after building.
    /// </summary>
    public static SourceRecord? Write(RoadSegmentCreator piece, PiecesPart pieces, EditedNetwork network)
    {
        if (piece.Get<RSSceneBinding>() is not { } source)
            return null;
        var first = piece.Get<BuiltPiece>() ?? piece.Object.Add<BuiltPiece>(b => b.originalHash = Describe(piece, pieces, network));
        return new(source.bindingName, source.bindingHash, source.rsGenType, first.originalHash);
    }

    public static void Read(SourceRecord? record, RoadSegmentCreator piece)
    {
        if (record is null)
            return;
        piece.Object.Add<BuiltPiece>(b => b.originalHash = record.Built);
        piece.Object.Add<RSSceneBinding>(b =>
        {
            b.RoadSegmentCreator = piece;
            b.bindingName = record.Line;
            b.bindingHash = record.Hash;
            b.rsGenType = record.Kind;
        });
    }

    /// <summary>Removes the ends of a street from its record. They move with its junctions, which is no change by the user.</summary>
    static PieceRecord WithoutEnds(PieceRecord piece)
    {
        if (piece.Middle is not { Points: var points } middle)
            return piece;
        var hasOwnShape = points.Count > PathWaypoints.QUAD_BEZIER_TYPE;
        return piece with
        {
            Middle = middle with { Points = hasOwnShape ? points[1..^1] : [], Settings = hasOwnShape ? middle.Settings : null },
            Nodes = [.. piece.Nodes!.Select(static node => node with { Position = default, Rotation = default })],
        };
    }

    static string Describe(RoadSegmentCreator piece, PiecesPart pieces, EditedNetwork network)
    {
        var text = JsonSerializer.Serialize(WithoutEnds(pieces.Write(piece, network)), RecordJson.Options);
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..16];
    }
}
