/*
 * Copies the points, centre and width of each of the tile's roads into a SimpleBakedRoadLine, and
 * adds these to the tile in FinalizeProcessing.
 */
namespace Streethaul.Features;

/// <summary>Creates a simple strip for each road, to be shown on the minimap.</summary>
public sealed class TileMinimapRoads : TileStep
{
    readonly List<SimpleBakedRoadLine> simpleRoadLines = [];

    public override string StepTitle => "Minimap roads step";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        // Otherwise a second tile processed by this instance would also get the strips of the
        // first.
        simpleRoadLines.Clear();
        foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
            simpleRoadLines.Add(new SimpleBakedRoadLine(road.featureWorldPoints, road.featureCenter, road.roadWidth));
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(SimpleBakedRoadLine.Slot, simpleRoadLines);

    public override object Clone() => new TileMinimapRoads();
}
