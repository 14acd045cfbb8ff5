using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Lines the streets with railings wherever water lies behind their pavement, which makes them bridges; and the walled banks of
/// rivers, so that no truck drives out into the air. Needs the lanes and the open water.
/// </summary>
public sealed class TileBridgeRailings : TileStep
{
    public const float PieceLength = 6;

    /// <summary>Metres from the street's middle to the back of its pavement.</summary>
    const float Offset = 5.8f;
    const float FromEdge = 0.5f;
    const int PiecesPerPier = 5;

    static readonly Vector3[] footprint = Footprints.Rectangle(PieceLength / 2, 0.2f);

    readonly List<PolygonalSpawnPositionFeature> pieces = [];

    public override string StepTitle => "Bridge railings";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        pieces.Clear();
        if (tile.Water is not { } water)
            return;
        foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
            if (water.MayTouch(FootprintBox.Around(road.featureWorldPoints, Offset)))
                AddAlong(new SplineRuler(road.splinePoints), water, tile.Lanes);
        foreach (var river in tile.GetFeatures<WaterPolygon>(RiverPolygon.Slot) ?? [])
            if (Banks.IsWalled(river))
                foreach (var (from, to) in water.EdgesOf(river))
                    AddQuay(from, to, tile.Lanes);
    }

    void AddQuay(Vector3 from, Vector3 to, Lanes? lanes)
    {
        var length = Vector3.Distance(from, to);
        var inland = -(to - from).Normalized().RightOnGround();
        var count = (int)MathF.Ceiling(length / PieceLength - 0.25f);
        for (var i = 0; i < count; i++)
            Add(SpawnClass.QuayRailing, Vector3.Lerp(from, to, (i + 0.5f) / count) + inland * FromEdge, inland, lanes);
    }

    /// <summary>Pieces overlap a little rather than leave a gap at the street's end.</summary>
    void AddAlong(SplineRuler ruler, OpenWater water, Lanes? lanes)
    {
        var count = (int)MathF.Ceiling(ruler.Length / PieceLength);
        for (var i = 0; i < count; i++)
        {
            var (middle, direction, _) = ruler.At((i + 0.5f) * ruler.Length / count);
            var right = direction.RightOnGround().Normalized();
            var kind = i % PiecesPerPier == PiecesPerPier / 2 ? SpawnClass.BridgePier : SpawnClass.BridgeRailing;
            foreach (var outward in (ReadOnlySpan<Vector3>)[right, -right])
                if (water.Holds(middle + outward * Offset))
                    Add(kind, middle + outward * Offset, -outward, lanes);
        }
    }

    void Add(SpawnClass kind, Vector3 place, Vector3 front, Lanes? lanes)
    {
        var look = Rotations.Look(front);
        var piece = new PolygonalSpawnPositionFeature(place, look, kind, Footprints.Place(footprint, place, look), Vector3.Zero, 0);
        if (lanes?.AreBlockedBy(piece) != true)
            pieces.Add(piece);
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, pieces);

    public override object Clone() => new TileBridgeRailings();
}
