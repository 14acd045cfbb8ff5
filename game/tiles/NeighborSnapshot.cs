using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>The indexes in a <see cref="NeighborSnapshot"/> that belong to one slot.</summary>
public readonly record struct SlotRange(int Start, int Count)
{
    public int End => Start + Count;

    public bool Contains(int index) => index >= Start && index < End;
}

/// <summary>
/// A snapshot of the features in some slots that tells which of them are neighbours: their outlines pass through a common cell of a grid
/// over the tile. Later changes to the slots are not included; <see cref="IsStale"/> tells whether there were any.
/// </summary>
public sealed class NeighborSnapshot : IDisposable
{
    readonly Dictionary<FeatureSlot, SlotRange> rangeInSnapshot;
    readonly Dictionary<FeatureSlot, int> versionAtBuild;
    Feature[] flatFeatures;
    NeighborGrid? grid;

    public readonly FeatureSlot[] ParticipatingSlots;

    public NeighborSnapshot(FeatureSlot[] slots, Feature[] flatFeatures, Dictionary<FeatureSlot, SlotRange> ranges,
        Dictionary<FeatureSlot, int> versions)
    {
        ParticipatingSlots = slots;
        this.flatFeatures = flatFeatures;
        rangeInSnapshot = ranges;
        versionAtBuild = versions;
    }

    public int FeatureCount => flatFeatures.Length;

    /// <summary>
    /// The block must not be changed by another thread during this call. <paramref name="tileCenter"/> is the centre of the grid, in scene
    /// space.
    /// </summary>
    public static NeighborSnapshot Build(
        TileFeaturesBlock block,
        FeatureSlot[] slots,
        TileConfiguration configuration,
        Vector3 tileCenter = default)
    {
        var snapshot = Copy(block, slots);
        snapshot.BuildGraph(configuration, tileCenter);
        return snapshot;
    }

    /// <summary>
    /// Copies the feature lists, which is quick, so that the block needs to be locked only for this. Neighbours are known after
    /// <see cref="BuildGraph"/>.
    /// </summary>
    internal static NeighborSnapshot Copy(TileFeaturesBlock block, FeatureSlot[] slots)
    {
        var features = new List<Feature>(slots.Sum(slot => block.Find(slot)?.Count ?? 0));
        var ranges = new Dictionary<FeatureSlot, SlotRange>();
        var versions = new Dictionary<FeatureSlot, int>();
        foreach (var slot in slots)
        {
            var found = block.Find(slot);
            ranges[slot] = new(features.Count, found?.Count ?? 0);
            versions[slot] = block.VersionOf(slot);
            if (found is not null)
                features.AddRange(found);
        }
        return new NeighborSnapshot(slots, [.. features], ranges, versions);
    }

    public void BuildGraph(TileConfiguration configuration, Vector3 tileCenter = default) =>
        grid = new NeighborGrid(flatFeatures, configuration.tileSubdivisions, tileCenter);

    public bool IsStale(TileFeaturesBlock block)
    {
        foreach (var slot in ParticipatingSlots)
            if (block.VersionOf(slot) != versionAtBuild[slot])
                return true;
        return false;
    }

    /// <summary>The feature's index in this snapshot, or -1 if the slot isn't part of it.</summary>
    public int IndexOf(FeatureSlot slot, int indexWithinSlot) =>
        rangeInSnapshot.TryGetValue(slot, out var range) ? range.Start + indexWithinSlot : -1;

    /// <summary>Empty if the slot isn't part of this snapshot.</summary>
    public SlotRange RangeOf(FeatureSlot slot) => rangeInSnapshot.GetValueOrDefault(slot);

    public Neighbors NeighborsOf(int snapshotIndex) => NeighborsOf(snapshotIndex, new SlotRange(0, FeatureCount));

    /// <summary>Only those neighbours whose index in this snapshot lies in the range.</summary>
    public Neighbors NeighborsOf(int snapshotIndex, SlotRange range) => new(grid!, snapshotIndex, range);

    public Feature this[int snapshotIndex] => flatFeatures[snapshotIndex];

    public List<T> GetNeighborsOfSlot<T>(FeatureSlot neighborSlot, int snapshotIndex) where T : Feature
    {
        var neighbors = new List<T>();
        foreach (var index in NeighborsOf(snapshotIndex, RangeOf(neighborSlot)))
            neighbors.Add((T)flatFeatures[index]);
        return neighbors;
    }

    /// <summary>Also returns each neighbour's index within its slot.</summary>
    public List<T> GetNeighborsOfSlot<T>(FeatureSlot neighborSlot, int snapshotIndex, out List<int> indexesWithinSlot) where T : Feature
    {
        var range = RangeOf(neighborSlot);
        indexesWithinSlot = [];
        foreach (var index in NeighborsOf(snapshotIndex, range))
            indexesWithinSlot.Add(index - range.Start);
        return GetNeighborsOfSlot<T>(neighborSlot, snapshotIndex);
    }

    public bool AnyNeighborInSlotsMatches(FeatureSlot[] slots, int snapshotIndex, Func<Feature, bool>? matches)
    {
        if (matches is null)
            return false;
        foreach (var index in NeighborsOf(snapshotIndex))
            if (IsInAny(slots, index) && matches(flatFeatures[index]))
                return true;
        return false;
    }

    public List<Feature> GetAllNeighbors(int snapshotIndex)
    {
        var neighbors = new List<Feature>();
        foreach (var index in NeighborsOf(snapshotIndex))
            neighbors.Add(flatFeatures[index]);
        return neighbors;
    }

    bool IsInAny(FeatureSlot[] slots, int index)
    {
        foreach (var slot in slots)
            if (rangeInSnapshot.TryGetValue(slot, out var range) && range.Contains(index))
                return true;
        return false;
    }

    public void Dispose()
    {
        flatFeatures = [];
        grid = null;
    }
}
