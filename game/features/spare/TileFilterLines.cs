namespace Streethaul.Features;

/// <summary>Keeps only the lines that have no point in the areas of some slots, for example in water.</summary>
public sealed class TileFilterLines(FeatureSlot consumedSlot, FeatureSlot[] filteringSlots, FeatureSlot producedSlot) : TileStep
{
    List<Line> producedLines = [];

    public override string StepTitle => "Filter lines using: " + string.Concat(filteringSlots.Select(slot => $"{slot} "));

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        producedLines = [];
        var areas = tile.GetFeatures<Polygon>(filteringSlots).FindAll(area => area.GetFeatureType == FeatureType.GenericPolygon);
        if (areas.Count == 0)
            return;
        producedLines = (tile.GetFeatures<Line>(consumedSlot) ?? [])
            .FindAll(line => !areas.Exists(area =>
                PolygonExtensions.PolygonContainsAtLeastOnePoint(area, line.featureWorldPoints, MappingConstants.HalfTileSize)));
    }

    /// <summary>If no line is left, the tile isn't changed.</summary>
    public override void FinalizeProcessing(Tile tile)
    {
        if (producedLines.Count > 0)
            tile.ReplaceFinalFeatures(producedSlot, producedLines);
    }

    public override object Clone() => new TileFilterLines(consumedSlot, filteringSlots, producedSlot);
}
