namespace Streethaul.Features;

/// <summary>Finds out which features of some slots lie near each other. The later groups of steps use the result.</summary>
public class TileNeighborSnapshotProcessing(params FeatureSlot[] consumedSlots) : TileStep
{
    readonly FeatureSlot[] consumedSlots = consumedSlots;
    NeighborSnapshot? builtSnapshot;

    public override string StepTitle => $"Neighbor snapshot ({string.Join(", ", consumedSlots)})";

    public override void ProcessTile(Tile tile, TileConfiguration configuration) =>
        builtSnapshot = tile.BuildNeighborSnapshot(consumedSlots, configuration);

    public override void FinalizeProcessing(Tile tile)
    {
        tile.neighborSnapshot?.Dispose();
        tile.neighborSnapshot = builtSnapshot;
        builtSnapshot = null;
    }

    public override object Clone() => new TileNeighborSnapshotProcessing(consumedSlots);

    public override void Dispose()
    {
        builtSnapshot?.Dispose();
        builtSnapshot = null;
    }
}

/// <summary>Finds the neighbours for the groups of steps that run after the tile is announced as ready.</summary>
public sealed class TileNeighborSnapshotPostProcessing(params FeatureSlot[] requiredSlots) : TileNeighborSnapshotProcessing(requiredSlots)
{
    readonly FeatureSlot[] requiredSlots = requiredSlots;

    public override string StepTitle => "Subdivisions Post";
    public override object Clone() => new TileNeighborSnapshotPostProcessing(requiredSlots);
}
