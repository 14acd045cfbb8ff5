namespace Streethaul.Features;

/// <summary>Sets each road's <c>appearanceIndex</c> to its index in the tile's list.</summary>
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

    /// <summary>Replaces the list instead of adding to it, because the tile already contains these roads.</summary>
    public override void FinalizeProcessing(Tile tile) => tile.ReplaceFinalFeatures(Road.Slot, finalizedRoads);

    public override object Clone() => new TileRoadsAddProcessing();
}
