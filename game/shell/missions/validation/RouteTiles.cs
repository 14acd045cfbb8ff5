using System.Numerics;
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>
/// Finds the map tiles along a route or inside an outline. Each tile is returned once, in the order in which it is found.
/// </summary>
static class RouteTiles
{
    /// <summary>Limits the recursion for an edge that runs exactly through the corner of four tiles.</summary>
    const int MaxHalvings = 20;

    public static GameTileID TileAt(Vector2d coordinate)
    {
        var (column, row) = WebMercator.TileAt(coordinate.x, coordinate.y);
        return new GameTileID(MappingConstants.ZOOM_LEVEL, column, row);
    }

    public static GameTileID[] Along(Vector2d[] route) => [.. route.Select(TileAt).Distinct()];

    /// <summary>
    /// Returns the tiles at the corners, then those that the edges cross, then those inside the convex outline.
    /// A missing tile would leave a hole in the ground and a gap in the walls round the route.
    /// </summary>
    public static GameTileID[] Around(Vector2d[] corners)
    {
        var edges = corners.SelectMany((corner, k) => Crossed(corner, corners[(k + 1) % corners.Length]));
        GameTileID[] rim = [.. Along(corners).Union(edges)];
        var enclosed = rim.GroupBy(tile => tile.Y, tile => tile.X).SelectMany(row =>
            Enumerable.Range(row.Min(), row.Max() - row.Min())
                .Select(column => new GameTileID(MappingConstants.ZOOM_LEVEL, column, row.Key)));
        return [.. rim.Union(enclosed)];
    }

    /// <summary>Finds the tiles along an edge, by halving the edge until the tiles at its ends share a side.</summary>
    static IEnumerable<GameTileID> Crossed(Vector2d from, Vector2d to, int halvings = 0)
    {
        var first = TileAt(from);
        var last = TileAt(to);
        if (Math.Abs(first.X - last.X) + Math.Abs(first.Y - last.Y) <= 1 || halvings == MaxHalvings)
            return [first, last];
        var middle = Vector2d.Lerp(from, to, 0.5f);
        return Crossed(from, middle, halvings + 1).Concat(Crossed(middle, to, halvings + 1));
    }

    /// <summary>Length in web-mercator metres.</summary>
    public static float Length(Vector2d[] route)
    {
        if (route.Length == 0)
            return 0;
        var first = SceneOrigin.ToWorld(route[0].x, route[0].y);
        return Helpers.CalculateDistance(Array.ConvertAll(route, new SceneOrigin(new Vector3((float)first.x, 0, (float)first.y)).ToScene));
    }
}
