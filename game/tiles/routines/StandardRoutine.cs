namespace Streethaul.Tiles;

/// <summary>The tiles around the player.</summary>
static class StandardRoutine
{
    public static readonly TileRoutine Routine = new(eTileRoutine.StandardVisualization,
        [],
        new Dictionary<int, IProcessing[]>(),
        new Dictionary<int, IProcessing[]>());
}
