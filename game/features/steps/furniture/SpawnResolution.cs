using System.Buffers;
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Keeps only those objects that don't overlap any feature of the given slots. If their own slot is given too, two objects that overlap
/// each other are both dropped. The tile's neighbour snapshot must contain the objects, and the slots that they must not overlap.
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
            if (!clips[i] && !IsForbiddenPlace(tile, candidates[i]))
                resolved.Add(candidates[i]);
    }

    bool ClipsAny(NeighborSnapshot snapshot, int index, SlotRange[] ranges, FootprintBox[] boxes)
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

    /// <summary>
    /// True if the object must not stand there for another reason, for example because it would block a lane. The neighbour snapshot has no
    /// lanes.
    /// </summary>
    protected virtual bool IsForbiddenPlace(Tile tile, SpawnPositionFeature candidate) => false;

    /// <summary>If one object stands wholly on another's ground, the larger one is dropped.</summary>
    static bool Clips(Feature neighbor, PolygonalSpawnPositionFeature candidate, Edge[] edges)
    {
        var clips = false;
        return PolygonExtensions.IsFeatureClipping(neighbor, edges, candidate, ref clips)
            || neighbor is PolygonalSpawnPositionFeature other && Rings.ContainsAll(candidate.Footprint, other.Footprint);
    }

    protected virtual bool CanClip(Feature neighbor, PolygonalSpawnPositionFeature candidate) => true;

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(resolvedSlot, resolved);
}

/// <summary>Checks objects beside the roads, trees in yards, and the entrances of buildings.</summary>
public sealed class TileRoadExtendedSpawnResolution(params FeatureSlot[] clippingNeighborSlots)
    : SpawnResolution(
        PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot,
        PolygonalSpawnPositionFeature.ResolvedRoadSideSlot,
        clippingNeighborSlots)
{
    static readonly FeatureSlot[] waterSlots = [RiverPolygon.Slot, LakePolygon.Slot, RiverPolygon.HighlightSlot, LakePolygon.HighlightSlot];

    OccupiedGround? water;

    public override string StepTitle => "Extended road side resolution";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        water = new OccupiedGround(tile, [.. clippingNeighborSlots.Intersect(waterSlots)]);
        base.ProcessTile(tile, configuration);
        water = null;
    }

    /// <summary>
    /// True for an object on a lane, which would end every drive there, or in water outside the tile. The lanes are checked here because
    /// part of a road may lie in cells of the neighbour grid through which its centre line doesn't pass, so the road isn't always a
    /// neighbour of the object.
    /// </summary>
    protected override bool IsForbiddenPlace(Tile tile, SpawnPositionFeature candidate) =>
        tile.Lanes?.AreBlockedBy(candidate) == true || IsInWaterBeyond(tile, candidate.position);

    /// <summary>Checks a position outside the tile at the nearest point inside it, because the tile's water ends at its border.</summary>
    bool IsInWaterBeyond(Tile tile, Vector3 position)
    {
        var middle = tile.tileGround.centroid with { Y = position.Y };
        var halfSize = new Vector3(MappingConstants.HalfTileSize - 2);
        var inside = Vector3.Clamp(position, middle - halfSize, middle + halfSize);
        return inside != position && water!.IsOccupied(inside);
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

    /// <summary>Balconies one above the other cover the same ground, so only balconies at the same height can overlap.</summary>
    protected override bool CanClip(Feature neighbor, PolygonalSpawnPositionFeature candidate) =>
        neighbor is not PolygonalSpawnPositionFeature other
        || MathF.Abs(other.spawnPositionHeight - candidate.spawnPositionHeight) < BuildingConstants.BalconyHeight;

    public override object Clone() => new TileBalconiesResolution(clippingNeighborSlots);
}
