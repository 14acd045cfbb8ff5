using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Visual;

namespace Streethaul.Bench;

/// <summary>Checks that tiles behind the truck and cities of earlier jobs are freed from memory.</summary>
sealed class Leftovers
{
    /// <summary>Seconds between two measurements of the memory.</summary>
    const float WeighEvery = 20;

    /// <summary>
    /// Weak references to a tile, and to some of its features. The features are followed too, because visualizers refer to them directly.
    /// </summary>
    sealed record Followed(string Id, WeakReference Tile, WeakReference[] Features);

    readonly List<Followed> tiles = [];
    readonly List<WeakReference> cities = [];
    readonly List<double> megabytes = [];

    public int TilesSeen => tiles.Count;

    public void Begin(VisualizationManager city) => cities.Add(new(city.Object));

    public void Update(float seconds)
    {
        TileData.ForAllReadyTiles(Follow);
        if (seconds >= megabytes.Count * WeighEvery && !CityRun.IsPreparingTiles)
            megabytes.Add(GC.GetTotalMemory(forceFullCollection: true) / 1e6);
    }

    void Follow(Tile tile)
    {
        if (tiles.Exists(t => t.Tile.Target == tile))
            return;
        FeatureSlot[] slots =
        [
            Road.Slot, BuildingPolygon.Slot, EasyJunction.Slot, SpawnPositionFeature.RoadSideSlot, GrassPolygon.Slot, RoadName.Slot
        ];
        tiles.Add(new(
            tile.TileID,
            new(tile),
            [.. tile.GetFeatures<Feature>(slots).Where((_, i) => i % 20 == 0).Select(f => new WeakReference(f))]));
    }

    public void Report()
    {
        GC.GetTotalMemory(forceFullCollection: true);
        var gone = tiles.FindAll(t => t.Tile.Target is null || TileData.Instance.GetTileData(t.Id) != t.Tile.Target);
        Figures.Show(
            $"tiles still in memory, of {gone.Count} that were removed",
            gone.Count(t => t.Tile.IsAlive || t.Features.Any(f => f.IsAlive)),
            0,
            "");
        if (cities.Count > 1)
            Figures.Show("cities of earlier jobs still in memory", cities[..^1].Count(c => c.IsAlive), 0, "");
        var first = megabytes[..((megabytes.Count + 1) / 2)].Max();
        var second = megabytes[(megabytes.Count / 2)..].Max();
        Figures.Show($"most memory in the second half, relative to the first ({first:0} MB)", second / first, 1.25, "");
    }
}
