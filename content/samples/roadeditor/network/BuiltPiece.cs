using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>Knows what a piece that came from a drawn line was like at first.</summary>
sealed class BuiltPiece : SceneComponent
{
    string built = "";

    /// <summary>Somebody has changed the piece by hand since.</summary>
    public static bool IsChanged(RoadSegmentCreator piece, PiecesPart pieces, EditedNetwork network) =>
        piece.Get<BuiltPiece>() is { } first && first.built != Describe(piece, pieces, network);

    /// <summary>Null for a piece that somebody has laid himself.</summary>
    public static SourceRecord? Write(RoadSegmentCreator piece, PiecesPart pieces, EditedNetwork network)
    {
        if (piece.Get<RSSceneBinding>() is not { } source)
            return null;
        var first = piece.Get<BuiltPiece>() ?? piece.Object.Add<BuiltPiece>(b => b.built = Describe(piece, pieces, network));
        return new(source.bindingName, source.bindingHash, source.rsGenType, first.built);
    }

    public static void Read(SourceRecord? record, RoadSegmentCreator piece)
    {
        if (record is null)
            return;
        piece.Object.Add<BuiltPiece>(b => b.built = record.Built);
        piece.Object.Add<RSSceneBinding>(b =>
        {
            b.RoadSegmentCreator = piece;
            b.bindingName = record.Line;
            b.bindingHash = record.Hash;
            b.rsGenType = record.Kind;
        });
    }

    /// <summary>The ends of a street follow its crossroads, so they say nothing about the street itself.</summary>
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
