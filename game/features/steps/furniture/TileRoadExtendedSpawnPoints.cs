/*
 * Walks the extended spawn points on both sides of each road, draws a class and rotation for each
 * point from one table, and gives the object the footprint of its class. Nothing is checked for
 * overlap here: the objects go to the unresolved road side slot, which
 * TileRoadExtendedSpawnResolution filters.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Places larger objects, such as bus stops, farther away from the roads.</summary>
public sealed class TileRoadExtendedSpawnPoints(FeatureSlot roadSlot) : TileStep
{
    readonly List<PolygonalSpawnPositionFeature> extendedSpawnFeatures = [];
    MapRandom random;

    public override string StepTitle => "Extended road side creation";

    public override void ProcessTile(Tile tile, TileConfiguration c)
    {
        extendedSpawnFeatures.Clear();
        random = MapRandom.Of(tile, 2);
        var table = new SpawnTable(c.extendedRoadSpawnClasses, c.extendedRoadSideSpawnChances, c.extendedRoadSideSpawnRotations);
        foreach (var road in tile.GetFeatures<Road>(roadSlot) ?? [])
        {
            AddRoadSideSpawnFeature(road.extended_spline_leftSpawns, table);
            AddRoadSideSpawnFeature(road.extended_spline_rightSpawns, table);
        }
    }

    void AddRoadSideSpawnFeature(RoadSpawns spawns, in SpawnTable table)
    {
        for (var i = 0; i < spawns.spawnPoints.Count; i++)
        {
            // Null means that the draw left this point empty.
            if (table.Draw(ref random, spawns.spawnDirections[i]) is not var (spawnClass, look))
                continue;
            // A class without a known footprint is skipped, because overlaps couldn't be tested.
            // Its draw is already used up, so later points aren't affected.
            if (!RoadConstants.spawnSizeLookup.TryGetValue(spawnClass, out var footprint))
                continue;
            var position = spawns.spawnPoints[i];
            extendedSpawnFeatures.Add(new(position, look, spawnClass, Footprints.Place(footprint, position, look), Vector3.Zero, 0));
        }
    }

    public override void FinalizeProcessing(Tile tile) =>
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, extendedSpawnFeatures);

    public override object Clone() => new TileRoadExtendedSpawnPoints(roadSlot);
}
