using System.Numerics;

namespace Streethaul.Features;

/// <summary>Tells whether a point lies in a lake or river of the tile, but not on an island.</summary>
sealed class OpenWater(Tile tile)
{
    readonly List<(FootprintBox Box, Vector3[] Bank, Vector3[][] Islands)> waters =
        tile.GetFeatures<WaterPolygon>([LakePolygon.Slot, RiverPolygon.Slot])
            .ConvertAll(static water => (FootprintBox.Of(water), water.featureWorldPoints, water.GetHoleWorldPoints()));

    /// <summary>
    /// Up to this distance from a street's centre line, in metres, a point counts as part of the street even if the map has water there. So
    /// bridges are included, with their corners at junctions.
    /// </summary>
    const float BridgeReach = 9;

    /// <summary>
    /// True if the point lies in water and not on a bridge. False if the lanes or the water of its tile aren't known yet.
    /// </summary>
    public static bool IsInWaterBesideStreets(Vector3 point)
    {
        var isWet = false;
        foreach (var tile in TileData.ReadyTiles)
        {
            var fromMiddle = Vector3.Abs(point - tile.SceneTileCenter);
            var outside = MathF.Max(fromMiddle.X, fromMiddle.Z) - MappingConstants.HalfTileSize;
            if (outside > BridgeReach)
                continue;
            if (tile.Lanes?.AreNear(new GroundSegment(point, point), BridgeReach) != false)
                return false;
            isWet |= outside <= 0 && tile.Water?.Contains(point) == true;
        }
        return isWet;
    }

    public bool MayTouch(FootprintBox box) => waters.Exists(water => water.Box.Overlaps(box));

    /// <summary>
    /// True if the point lies in water. A point outside the tile is moved inside first, because the tile's water ends at its border.
    /// </summary>
    public bool Contains(Vector3 point)
    {
        var halfSize = new Vector3(MappingConstants.HalfTileSize - 2);
        point = Vector3.Clamp(point, tile.SceneTileCenter - halfSize, tile.SceneTileCenter + halfSize);
        var pointBox = new FootprintBox(new(point.X, point.Z), new(point.X, point.Z));
        foreach (var (box, bank, islands) in waters)
            if (box.Overlaps(pointBox) && Rings.Contains(bank, point) && !IsOnAny(islands, point))
                return true;
        return false;
    }

    /// <summary>
    /// The edges at which this water meets land, with the water on the right of each. Edges to other water or to the next tile are left
    /// out.
    /// </summary>
    public List<(Vector3 From, Vector3 To)> EdgesOf(WaterPolygon water)
    {
        const float offset = 0.5f;
        var edges = new List<(Vector3, Vector3)>();
        foreach (var ring in (Vector3[][])[water.featureWorldPoints, .. water.GetHoleWorldPoints()])
            for (var i = 0; i < ring.Length; i++)
            {
                var from = ring[i];
                var to = ring[(i + 1) % ring.Length];
                var middle = (from + to) / 2;
                var right = (to - from).Normalized().RightOnGround() * offset;
                var isRight = Contains(middle + right);
                if (isRight != Contains(middle - right))
                    edges.Add(isRight ? (from, to) : (to, from));
            }
        return edges;
    }

    static bool IsOnAny(Vector3[][] islands, Vector3 point)
    {
        foreach (var island in islands)
            if (Rings.Contains(island, point))
                return true;
        return false;
    }
}
