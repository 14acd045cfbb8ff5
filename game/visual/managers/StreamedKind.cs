namespace Streethaul.Visual;

/// <summary>One kind of feature in the streamed city: how far away it is shown, and how many features are checked in a frame.</summary>
abstract class StreamedKind
{
    public required Func<float> Distance { get; init; }
    public required Func<int> PerFrame { get; init; }

    /// <summary>The slot that is read when a tile's streets and houses are ready; null for none.</summary>
    public required Func<eTileRoutine, FeatureSlot?> Slot { get; set; }

    /// <summary>The slot that is read when a tile's smaller objects have been placed; null for none.</summary>
    public Func<eTileRoutine, FeatureSlot?> PostSlot { get; set; } = static _ => null;

    /// <summary>
    /// Whether features of this kind are shown at the moment. If not, no new ones are added, but old ones can still be removed.
    /// </summary>
    public Func<bool> IsWanted { get; set; } = static () => true;

    /// <summary>True once everything near the truck is shown, or if the map has no features of this kind.</summary>
    public abstract bool IsFilled { get; }

    public abstract void Update();
    public abstract void Add(Tile tile, FeatureSlot? slot);
    public abstract void Remove(string tileId);

    public abstract void BeginFirstFill();

    /// <summary>After the initial build, only a limited number of features changes in a frame.</summary>
    public abstract void EndFirstFill();
    public abstract void ReadLimits();
}

sealed class StreamedKind<T>(MemoryVisualizingProximityProcessor<T> processor) : StreamedKind where T : Feature, IProximityActor, ILODActor
{
    public override bool IsFilled => processor.IsComplete;

    public override void Update() => processor.Update();

    public override void Add(Tile tile, FeatureSlot? slot)
    {
        if (slot is { } read && tile.CopyFeatures(read) is { Length: > 0 } features)
            processor.Add(tile.TileID, features);
    }

    public override void Remove(string tileId) => processor.Remove(tileId);
    public override void BeginFirstFill() => processor.StartNewRound();
    public override void EndFirstFill() => processor.initialActorSpawnComplete = true;

    public override void ReadLimits()
    {
        var distance = Distance();
        processor.UpdateDistaneAndObjectLimit(distance * distance, PerFrame());
    }
}
