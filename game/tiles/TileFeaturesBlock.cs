namespace Streethaul.Tiles;

/// <summary>The feature lists of a tile by slot. The slots keep the order in which they were first used.</summary>
public sealed class TileFeaturesBlock(string id)
{
    readonly Dictionary<FeatureSlot, Entry> entries = [];
    readonly List<FeatureSlot> order = [];

    sealed class Entry
    {
        public List<Feature> Features = [];
        public int Version;
    }

    public readonly string id = id;

    public IReadOnlyList<FeatureSlot> Slots => order;

    public List<Feature>? Find(FeatureSlot slot) => entries.GetValueOrDefault(slot)?.Features;

    /// <summary>How often the slot was changed; 0 if it was never used.</summary>
    public int VersionOf(FeatureSlot slot) => entries.GetValueOrDefault(slot)?.Version ?? 0;

    public void Add(FeatureSlot slot, IReadOnlyList<Feature> features)
    {
        var entry = EntryOf(slot);
        entry.Features.AddRange(features);
        entry.Version++;
    }

    public void Replace(FeatureSlot slot, IReadOnlyList<Feature> features)
    {
        var entry = EntryOf(slot);
        entry.Features = [.. features];
        entry.Version++;
    }

    Entry EntryOf(FeatureSlot slot)
    {
        if (entries.TryGetValue(slot, out var entry))
            return entry;
        order.Add(slot);
        return entries[slot] = new Entry();
    }
}
