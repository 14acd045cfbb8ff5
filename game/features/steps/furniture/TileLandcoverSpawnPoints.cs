/*
 * Plants come from the spawn points of the green polygons and fences from the gardens, and both
 * pass through Add, which rejects those on occupied ground or on a lane. The plants share one
 * random sequence, so a change in the order of slots or draws changes what later points get. The
 * accepted features wait in a list until FinalizeProcessing hands them over.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Places trees and bushes on grass, in forests and on farmland, and fences around gardens. It leaves out roads, buildings and water,
/// because the map's green areas continue beneath them. The tile's roads must be known.
/// </summary>
public sealed class TileLandcoverSpawnPoints(
    FeatureSlot grassSlot,
    FeatureSlot forestSlot,
    FeatureSlot farmlandSlot,
    FeatureSlot gardenSlot)
    : TileStep
{
    readonly List<SpawnPositionFeature> spawnFeatures = [];
    MapRandom random;
    OccupiedGround? occupied;

    public TileLandcoverSpawnPoints() : this(GrassPolygon.Slot, ForestPolygon.Slot, FarmlandPolygon.Slot, GardenPolygon.Slot) { }

    public override string StepTitle => "Landcover spawn points";

    public override void ProcessTile(Tile tile, TileConfiguration c)
    {
        spawnFeatures.Clear();
        random = MapRandom.Of(tile, 3);
        // The occupied ground belongs to one tile, so it must be dropped before the next, or Add
        // would test against the wrong tile.
        occupied = null;
        AddPlants(tile, grassSlot, c.grassSpawnClasses, c.grassSpawnChances, c);
        AddPlants(tile, forestSlot, c.forestSpawnClasses, c.forestSpawnChances, c);
        AddPlants(tile, farmlandSlot, c.farmlandSpawnClasses, c.farmlandSpawnChances, c);
        foreach (var garden in tile.GetFeatures<GardenPolygon>(gardenSlot) ?? [])
            AddFences(tile, garden.gardenFences);
    }

    void AddPlants(Tile tile, FeatureSlot slot, SpawnClass[] classes, float[] chances, TileConfiguration c)
    {
        foreach (var polygon in tile.GetFeatures<LandcoverPolygon>(slot) ?? [])
            foreach (var point in polygon.polygonSpawnPoints)
            {
                // The index picks from the classes, so both arrays must have the same order. A
                // negative index leaves the point empty, and no rotation or scale is drawn for it.
                var index = random.NextIndex(chances);
                if (index < 0)
                    continue;
                var look = Rotations.Yaw(random.Next(-c.randomYAngle, c.randomYAngle));
                // One draw is used for all three axes, so the plant keeps its proportions.
                var scale = new Vector3(random.Next(-c.randomAdditiveScale, c.randomAdditiveScale));
                // Plant points are relative to the polygon's centre, unlike the fence positions,
                // which are used as they are.
                Add(tile, new SpawnPositionFeature(polygon.featureCenter + point, look, classes[index], scale));
            }
    }

    void AddFences(Tile tile, GardenFences fences)
    {
        for (var i = 0; i < fences.spawnPositions.Count; i++)
            Add(
                tile,
                new SpawnPositionFeature(
                    fences.spawnPositions[i],
                    Rotations.Look(fences.spawnDirections[i]),
                    SpawnClass.GardenFence,
                    Vector3.Zero));
    }

    void Add(Tile tile, SpawnPositionFeature feature)
    {
        // Built at the first candidate, so that a tile without plants and fences doesn't pay for
        // it.
        occupied ??= new OccupiedGround(tile, Road.Slot, BuildingPolygon.Slot, LakePolygon.Slot, RiverPolygon.Slot);
        // A tile without lanes gives null here, which counts as not blocked.
        if (!occupied.IsOccupied(feature.position) && tile.Lanes?.AreBlockedBy(feature) != true)
            spawnFeatures.Add(feature);
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(SpawnPositionFeature.LandcoverSlot, spawnFeatures);

    public override object Clone() => new TileLandcoverSpawnPoints(grassSlot, forestSlot, farmlandSlot, gardenSlot);
}
