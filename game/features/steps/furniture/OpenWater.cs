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

    /// <summary>Where it meets land, with the water on the right: not where it only runs on into other water or into the next tile.</summary>
    public List<(Vector3 From, Vector3 To)> EdgesOf(WaterPolygon water)
    {
        const float aside = 0.5f;
        var edges = new List<(Vector3, Vector3)>();
        foreach (var ring in (Vector3[][])[water.featureWorldPoints, .. water.GetHoleWorldPoints()])
            for (var i = 0; i < ring.Length; i++)
            {
                var (from, to) = (ring[i], ring[(i + 1) % ring.Length]);
                var (middle, right) = ((from + to) / 2, (to - from).Normalized().RightOnGround() * aside);
                var isRight = Holds(middle + right);
                if (isRight != Holds(middle - right)) edges.Add(isRight ? (from, to) : (to, from));
            }
        return edges;
    }

    static bool IsOnAny(Vector3[][] islands, Vector3 point) => Array.Exists(islands, island => Rings.Contains(island, point));
}
