using System.Numerics;

namespace Streethaul.Features;

/// <summary>Where a tile's lakes and rivers are, without their islands.</summary>
sealed class OpenWater(Tile tile)
{
    readonly List<(FootprintBox Box, Vector3[] Bank, Vector3[][] Islands)> waters = tile.GetFeatures<WaterPolygon>([LakePolygon.Slot, RiverPolygon.Slot])
        .ConvertAll(static water => (FootprintBox.Of(water), water.featureWorldPoints, water.GetHoleWorldPoints()));

    public bool MayTouch(FootprintBox box) => waters.Exists(water => water.Box.Overlaps(box));

    /// <summary>Water ends at the tile's border, so a point beyond it is judged by what lies just inside.</summary>
    public bool Holds(Vector3 point)
    {
        var reach = new Vector3(MappingConstants.HalfTileSize - 2);
        point = Vector3.Clamp(point, tile.SceneTileCenter - reach, tile.SceneTileCenter + reach);
        var spot = FootprintBox.Around([point], 0);
        foreach (var (box, bank, islands) in waters)
            if (box.Overlaps(spot) && Rings.Contains(bank, point) && !IsOnAny(islands, point)) return true;
        return false;
    }

    static bool IsOnAny(Vector3[][] islands, Vector3 point) => Array.Exists(islands, island => Rings.Contains(island, point));
}
