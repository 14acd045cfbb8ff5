using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Places railings on bridges and along the walls of rivers, so that no truck falls into the water. A street is on a bridge where there is
/// water beside its pavement. The tile's lanes and water must be known.
/// </summary>
public sealed class TileBridgeRailings : TileStep
{
    public const float PieceLength = 6;

    /// <summary>Distance from the street's centre line to the outer edge of its pavement, in metres.</summary>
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
                    AddAlongRiver(from, to, tile.Lanes);
    }

    void AddAlongRiver(Vector3 from, Vector3 to, Lanes? lanes)
    {
        var length = Vector3.Distance(from, to);
        var inland = -(to - from).Normalized().RightOnGround();
        var count = (int)MathF.Ceiling(length / PieceLength - 0.25f);
        for (var i = 0; i < count; i++)
            Add(SpawnClass.QuayRailing, Vector3.Lerp(from, to, (i + 0.5f) / count) + inland * FromEdge, inland, lanes);
    }

    /// <summary>Places the pieces so that they overlap a little, because otherwise there would be a gap at the street's end.</summary>
    void AddAlong(SplineRuler ruler, OpenWater water, Lanes? lanes)
    {
        var count = (int)MathF.Ceiling(ruler.Length / PieceLength);
        for (var i = 0; i < count; i++)
        {
            var (middle, direction, _) = ruler.At((i + 0.5f) * ruler.Length / count);
            var right = direction.RightOnGround().Normalized();
            var kind = i % PiecesPerPier == PiecesPerPier / 2 ? SpawnClass.BridgePier : SpawnClass.BridgeRailing;
            foreach (var outward in (ReadOnlySpan<Vector3>)[right, -right])
                if (water.Contains(middle + outward * Offset))
                    Add(kind, middle + outward * Offset, -outward, lanes);
        }
    }

    void Add(SpawnClass kind, Vector3 position, Vector3 front, Lanes? lanes)
    {
        var look = Rotations.Look(front);
        var piece = new PolygonalSpawnPositionFeature(position, look, kind, Footprints.Place(footprint, position, look), Vector3.Zero, 0);
        if (lanes?.AreBlockedBy(piece) != true)
            pieces.Add(piece);
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, pieces);

    public override object Clone() => new TileBridgeRailings();
}
