using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Keeps the candidates that stand on nothing else. Two that overlap are both dropped. Needs a snapshot of the candidates
/// and of the slots they must not clip.
/// </summary>
public abstract class SpawnResolution(FeatureSlot unresolvedSlot, FeatureSlot resolvedSlot, params FeatureSlot[] clippingNeighborSlots) : TileStep
{
    readonly List<PolygonalSpawnPositionFeature> resolved = [];

    protected readonly FeatureSlot[] clippingNeighborSlots = clippingNeighborSlots;

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        resolved.Clear();
        if (tile.GetFeatures<PolygonalSpawnPositionFeature>(unresolvedSlot) is not { Count: > 0 } candidates) return;
        var snapshot = tile.neighborSnapshot!;
        var boxes = new FootprintBox[snapshot.FeatureCount];
        Parallel.For(0, boxes.Length, i => boxes[i] = FootprintBox.Of(snapshot[i]));
        var ranges = Array.ConvertAll(clippingNeighborSlots, snapshot.RangeOf);
        var clips = new bool[candidates.Count];
        Parallel.For(0, candidates.Count, i =>
        {
            var index = snapshot.IndexOf(unresolvedSlot, i);
            foreach (var neighbor in snapshot.NeighborsOf(index))
            {
                if (!boxes[index].Overlaps(boxes[neighbor]) || !IsInAny(ranges, neighbor)) continue;
                if (!CanClip(snapshot[neighbor], candidates[i]) || !Clips(snapshot[neighbor], candidates[i])) continue;
                clips[i] = true;
                return;
            }
        });
        for (var i = 0; i < candidates.Count; i++)
            if (!clips[i] && !IsInTheWay(tile, candidates[i])) resolved.Add(candidates[i]);
    }

    /// <summary>For what neighbours can't tell, as they share only cells of a grid.</summary>
    protected virtual bool IsInTheWay(Tile tile, SpawnPositionFeature candidate) => false;

    static bool Clips(Feature neighbor, PolygonalSpawnPositionFeature candidate)
    {
        var clips = false;
        return PolygonExtensions.IsFeatureClipping(neighbor, candidate.GetFeatureEdges(), candidate, ref clips);
    }

    static bool IsInAny((int Start, int Count)[] ranges, int index)
    {
        foreach (var (start, count) in ranges)
            if (index >= start && index < start + count) return true;
        return false;
    }

    protected virtual bool CanClip(Feature neighbor, PolygonalSpawnPositionFeature candidate) => true;

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(resolvedSlot, resolved);
}

/// <summary>What stands beside the roads, entrances of buildings among it.</summary>
public sealed class TileRoadExtendedSpawnResolution(params FeatureSlot[] clippingNeighborSlots)
    : SpawnResolution(PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, clippingNeighborSlots)
{
    public override string StepTitle => "Extended road side resolution";

    /// <summary>A road may reach out of the last cell that its line passes through, and a thing in a lane ends every drive.</summary>
    protected override bool IsInTheWay(Tile tile, SpawnPositionFeature candidate) => tile.Lanes?.AreBlockedBy(candidate) == true;

    public override object Clone() => new TileRoadExtendedSpawnResolution(clippingNeighborSlots);
}

public sealed class TileBalconiesResolution(params FeatureSlot[] clippingNeighborSlots)
    : SpawnResolution(PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot, PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot, clippingNeighborSlots)
{
    public override string StepTitle => "Balconies resolution";

    /// <summary>Balconies one above the other share their ground, but only those of one storey are in each other's way.</summary>
    protected override bool CanClip(Feature neighbor, PolygonalSpawnPositionFeature candidate) =>
        neighbor is not PolygonalSpawnPositionFeature other
        || MathF.Abs(other.spawnPositionHeight - candidate.spawnPositionHeight) < BuildingConstants.BalconyHeight;

    public override object Clone() => new TileBalconiesResolution(clippingNeighborSlots);
}
