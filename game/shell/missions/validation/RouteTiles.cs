using System.Numerics;
using Streethaul.VectorTiles;

namespace Streethaul.Shell;

/// <summary>Which map tiles a route, or an area around it, lies on; each once, in the order in which they are met.</summary>
static class RouteTiles
{
    const int SamplesPerEdge = 10;

    public static GameTileID TileAt(Vector2d coordinate)
    {
        var (column, row) = WebMercator.TileAt(coordinate.x, coordinate.y);
        return new GameTileID(MappingConstants.ZOOM_LEVEL, column, row);
    }

    public static GameTileID[] Along(Vector2d[] route) => [.. route.Select(TileAt).Distinct()];

    /// <summary>Corners first, then points along each edge: a long edge crosses tiles that hold none of its ends.</summary>
    public static GameTileID[] Around(Vector2d[] corners)
    {
        var edges = corners.SelectMany((corner, k) => Enumerable.Range(0, SamplesPerEdge)
            .Select(i => Vector2d.Lerp(corner, corners[(k + 1) % corners.Length], i / (float)SamplesPerEdge)));
        return Along([.. corners, .. edges]);
    }

    /// <summary>World metres.</summary>
    public static float Length(Vector2d[] route)
    {
        if (route.Length == 0) return 0;
        var first = SceneOrigin.ToWorld(route[0].x, route[0].y);
        return Helpers.CalculateDistance(Array.ConvertAll(route, new SceneOrigin(new Vector3((float)first.x, 0, (float)first.y)).ToScene));
    }
}
