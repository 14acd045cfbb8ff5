/*
 * Sorts the tile's finalized lines into motorways and ordinary roads by their class, and builds a
 * second list of roads from the street name lines. ProcessTile fills the three lists and
 * FinalizeProcessing adds them to the tile.
 */
namespace Streethaul.Features;

/// <summary>
/// Creates roads from lines. The lines of the map's layer of street names become separate roads, which are used only for names.
/// </summary>
public sealed class TileRoadCreation : TileStep
{
    const string MotorwayClass = StringHelper.MAPPING_MOTORWAY;

    readonly List<Road> resultingRoads = [], resultingRoadsWithNames = [];
    readonly List<Motorway> motorways = [];

    public override string StepTitle => "Roads from lines step";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        resultingRoads.Clear();
        resultingRoadsWithNames.Clear();
        motorways.Clear();
        foreach (var line in tile.GetFeatures<Line>(Line.FinalizedSlot) ?? [])
        {
            if (line.removeFlag)
                continue;
            if (line.classProperty == MotorwayClass)
                motorways.Add(new Motorway(line, MotorwayConstants.motorwayWidth));
            else
                resultingRoads.Add(new Road(line, RoadConstants.roadWidth));
        }
        // The raw lines are used only if the filtered slot gives null; an empty filtered list
        // yields no named roads.
        foreach (var line in tile.GetFeatures<Line>(Line.FilteredRoadNameSlot) ?? tile.GetFeatures<Line>(Line.RawRoadNameSlot) ?? [])
            resultingRoadsWithNames.Add(new Road(line, RoadConstants.roadWidth));
    }

    public override void FinalizeProcessing(Tile tile)
    {
        tile.AddFinalFeatures(Road.Slot, resultingRoads);
        tile.AddFinalFeatures(Road.WithNameSlot, resultingRoadsWithNames);
        // The motorway slot is left alone when there are none, whereas both road lists are added
        // even if empty.
        if (motorways.Count > 0)
            tile.AddFinalFeatures(Motorway.Slot, motorways);
    }

    public override object Clone() => new TileRoadCreation();
}
