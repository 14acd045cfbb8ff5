using System.Numerics;

namespace Streethaul.Features;

/// <summary>Plants the trees and bushes of grass, forests and farmland, and puts fences round the gardens.</summary>
public sealed class TileLandcoverSpawnPoints(FeatureSlot grassSlot, FeatureSlot forestSlot, FeatureSlot farmlandSlot, FeatureSlot gardenSlot) : TileStep
{
    readonly List<SpawnPositionFeature> spawnFeatures = [];
    MapRandom random;

    public TileLandcoverSpawnPoints() : this(GrassPolygon.Slot, ForestPolygon.Slot, FarmlandPolygon.Slot, GardenPolygon.Slot) { }

    public override string StepTitle => "Landcover spawn points";

    public override void ProcessTile(Tile tile, TileConfiguration c)
    {
        spawnFeatures.Clear();
        random = MapRandom.Of(tile, 3);
        Plant(tile, grassSlot, c.grassSpawnClasses, c.grassSpawnChances, c);
        Plant(tile, forestSlot, c.forestSpawnClasses, c.forestSpawnChances, c);
        Plant(tile, farmlandSlot, c.farmlandSpawnClasses, c.farmlandSpawnChances, c);
        foreach (var garden in tile.GetFeatures<GardenPolygon>(gardenSlot) ?? []) Fence(garden.gardenFences);
    }

    void Plant(Tile tile, FeatureSlot slot, SpawnClass[] classes, float[] chances, TileConfiguration c)
    {
        foreach (var polygon in tile.GetFeatures<LandcoverPolygon>(slot) ?? [])
            foreach (var point in polygon.polygonSpawnPoints)
            {
                var index = random.NextIndex(chances);
                if (index < 0) continue;
                var look = Rotations.Yaw(random.Next(-c.randomYAngle, c.randomYAngle));
                var scale = new Vector3(random.Next(-c.randomAdditiveScale, c.randomAdditiveScale));
                spawnFeatures.Add(new SpawnPositionFeature(polygon.featureCenter + point, look, classes[index], scale));
            }
    }

    void Fence(GardenFences fences)
    {
        for (var i = 0; i < fences.spawnPositions.Count; i++)
            spawnFeatures.Add(new SpawnPositionFeature(fences.spawnPositions[i], Rotations.Look(fences.spawnDirections[i]), SpawnClass.GardenFence, Vector3.Zero));
    }

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(SpawnPositionFeature.LandcoverSlot, spawnFeatures);

    public override object Clone() => new TileLandcoverSpawnPoints(grassSlot, forestSlot, farmlandSlot, gardenSlot);
}
