namespace Streethaul.Features;

/// <summary>Numbers the tile's roads by their place in the list.</summary>
public sealed class TileRoadsAddProcessing : TileStep
{
    List<Road> finalizedRoads = [];

    public override string StepTitle => "Reindex and add roads to final block.";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        finalizedRoads = tile.GetFeatures<Road>(Road.Slot) ?? [];
        ReIndexRoads(finalizedRoads);
    }

    public static void ReIndexRoads(List<Road> roads)
    {
        for (var i = 0; i < roads.Count; i++)
            roads[i].appearanceIndex = i;
    }

    /// <summary>The roads are in the tile already: adding them would list each one twice.</summary>
    public override void FinalizeProcessing(Tile tile) => tile.ReplaceFinalFeatures(Road.Slot, finalizedRoads);

    public override object Clone() => new TileRoadsAddProcessing();
}
