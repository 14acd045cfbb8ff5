using System.Buffers;
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Keeps the candidates that stand on nothing else. Two that overlap are both dropped. Needs a snapshot of the candidates
/// and of the slots they must not clip.
/// </summary>
public abstract class SpawnResolution(FeatureSlot unresolvedSlot, FeatureSlot resolvedSlot, params FeatureSlot[] clippingNeighborSlots)
    : TileStep
{
    readonly List<PolygonalSpawnPositionFeature> resolved = [];

    protected readonly FeatureSlot[] clippingNeighborSlots = clippingNeighborSlots;

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        resolved.Clear();
        if (tile.GetFeatures<PolygonalSpawnPositionFeature>(unresolvedSlot) is not { Count: > 0 } candidates)
            return;
        var snapshot = tile.neighborSnapshot!;
        var boxes = ArrayPool<FootprintBox>.Shared.Rent(snapshot.FeatureCount);
        for (var i = 0; i < snapshot.FeatureCount; i++)
            boxes[i] = FootprintBox.Of(snapshot[i]);
        var ranges = Array.ConvertAll(clippingNeighborSlots, snapshot.RangeOf);
        var clips = new bool[candidates.Count];
        Parallel.For(0, candidates.Count, i => clips[i] = ClipsAny(snapshot, snapshot.IndexOf(unresolvedSlot, i), ranges, boxes));
        ArrayPool<FootprintBox>.Shared.Return(boxes);
        for (var i = 0; i < candidates.Count; i++)
            if (!clips[i] && !IsInTheWay(tile, candidates[i]))
                resolved.Add(candidates[i]);
    }

    bool ClipsAny(NeighborSnapshot snapshot, int index, (int Start, int Count)[] ranges, FootprintBox[] boxes)
    {
        var candidate = (PolygonalSpawnPositionFeature)snapshot[index];
        var box = boxes[index];
        Edge[]? edges = null;
        foreach (var range in ranges)
            foreach (var neighbor in snapshot.NeighborsOf(index, range))
            {
                if (!box.Overlaps(boxes[neighbor]) || !CanClip(snapshot[neighbor], candidate))
                    continue;
                edges ??= candidate.GetFeatureEdges();
                if (Clips(snapshot[neighbor], candidate, edges))
                    return true;
            }
        return false;
    }

    /// <summary>For what neighbours can't tell, as they share only cells of a grid.</summary>
    protected virtual bool IsInTheWay(Tile tile, SpawnPositionFeature candidate) => false;

    static bool Clips(Feature neighbor, PolygonalSpawnPositionFeature candidate, Edge[] edges)
    {
        var clips = false;
        return PolygonExtensions.IsFeatureClipping(neighbor, edges, candidate, ref clips);
    }

    protected virtual bool CanClip(Feature neighbor, PolygonalSpawnPositionFeature candidate) => true;

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(resolvedSlot, resolved);
}

/// <summary>What stands beside the roads, entrances of buildings among it.</summary>
public sealed class TileRoadExtendedSpawnResolution(params FeatureSlot[] clippingNeighborSlots)
    : SpawnResolution(
        PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot,
        PolygonalSpawnPositionFeature.ResolvedRoadSideSlot,
        clippingNeighborSlots)
{
    static readonly FeatureSlot[] waterSlots = [RiverPolygon.Slot, LakePolygon.Slot, RiverPolygon.HighlightSlot, LakePolygon.HighlightSlot];

    TakenGround? water;

    public override string StepTitle => "Extended road side resolution";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        water = new TakenGround(tile, [.. clippingNeighborSlots.Intersect(waterSlots)]);
        base.ProcessTile(tile, configuration);
        water = null;
    }

    /// <summary>A road may reach out of the last cell that its line passes through, and a thing in a lane ends every drive.</summary>
    protected override bool IsInTheWay(Tile tile, SpawnPositionFeature candidate) =>
        tile.Lanes?.AreBlockedBy(candidate) == true || IsInWaterBeyond(tile, candidate.position);

    /// <summary>A tile's water ends at its border, but what stands beside its bridges may be just across it.</summary>
    bool IsInWaterBeyond(Tile tile, Vector3 place)
    {
        var middle = tile.tileGround.centroid with { Y = place.Y };
        var reach = new Vector3(MappingConstants.HalfTileSize - 2);
        var inside = Vector3.Clamp(place, middle - reach, middle + reach);
        return inside != place && water!.Holds(inside);
    }

    public override object Clone() => new TileRoadExtendedSpawnResolution(clippingNeighborSlots);
}

public sealed class TileBalconiesResolution(params FeatureSlot[] clippingNeighborSlots)
    : SpawnResolution(
        PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot,
        PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot,
        clippingNeighborSlots)
{
    public override string StepTitle => "Balconies resolution";

    /// <summary>Balconies one above the other share their ground, but only those of one storey are in each other's way.</summary>
    protected override bool CanClip(Feature neighbor, PolygonalSpawnPositionFeature candidate) =>
        neighbor is not PolygonalSpawnPositionFeature other
        || MathF.Abs(other.spawnPositionHeight - candidate.spawnPositionHeight) < BuildingConstants.BalconyHeight;

    public override object Clone() => new TileBalconiesResolution(clippingNeighborSlots);
}
