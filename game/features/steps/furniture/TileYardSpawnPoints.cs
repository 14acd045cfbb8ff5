using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Places trees near houses and streets, because the map has no data about yards. Trees that stand on a road, a house or water are removed
/// later by <see cref="TileRoadExtendedSpawnResolution"/>.
/// </summary>
public sealed class TileYardSpawnPoints(FeatureSlot buildingSlot) : TileStep
{
    // ---- metres ----

    const float Spacing = 24; // between two places
    const float Disorder = 8; // by which a place is moved at random
    const float FromHouse = 35, FromStreet = 14;

    static readonly Vector3[] footprint = Footprints.Rectangle(3, 3);
    static readonly int cells = (int)(2 * MappingConstants.HalfTileSize / Spacing);

    readonly List<PolygonalSpawnPositionFeature> trees = [];

    public override string StepTitle => "Yard trees";

    public override void ProcessTile(Tile tile, TileConfiguration c)
    {
        trees.Clear();
        if (c.yardSpawnClasses.Length == 0)
            return;
        var random = MapRandom.Of(tile, 6);
        var southWest = tile.tileGround.centroid - new Vector3(MappingConstants.HalfTileSize, 0, MappingConstants.HalfTileSize);
        var isYard = FindYards(tile, new Vector2(southWest.X, southWest.Z));
        for (var i = 0; i < isYard.Length; i++)
        {
            var index = random.NextIndex(c.yardSpawnChances);
            var middle = new Vector3(i % cells + 0.5f, 0, i / cells + 0.5f) * Spacing;
            var position = southWest + middle + new Vector3(random.Next(-Disorder, Disorder), 0, random.Next(-Disorder, Disorder));
            var look = Rotations.Yaw(random.Next(0, 360));
            if (index < 0 || !isYard[i])
                continue;
            trees.Add(new(position, look, c.yardSpawnClasses[index], Footprints.Place(footprint, position, look), Vector3.Zero, 0));
        }
    }

    /// <summary>Returns for each square of the ground whether a house or a street is near it.</summary>
    bool[] FindYards(Tile tile, Vector2 southWest)
    {
        var isYard = new bool[cells * cells];
        foreach (var building in tile.GetFeatures<BuildingPolygon>(buildingSlot) ?? [])
            Mark(FootprintBox.Of(building), FromHouse);
        foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
            foreach (var edge in road.edges)
                for (float distance = 0f, length = Vector3.Distance(edge.start, edge.end); distance < length; distance += Spacing)
                    Mark(FootprintBox.Around([Vector3.Lerp(edge.start, edge.end, distance / length)], 0), FromStreet);
        return isYard;

        void Mark(FootprintBox box, float distance)
        {
            var first = (box.Min - southWest - new Vector2(distance)) / Spacing;
            var last = (box.Max - southWest + new Vector2(distance)) / Spacing;
            for (var z = Math.Max(0, (int)first.Y); z <= Math.Min(cells - 1, (int)last.Y); z++)
                for (var x = Math.Max(0, (int)first.X); x <= Math.Min(cells - 1, (int)last.X); x++)
                    isYard[z * cells + x] = true;
        }
    }

    public override void FinalizeProcessing(Tile tile) =>
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, trees);

    public override object Clone() => new TileYardSpawnPoints(buildingSlot);
}
