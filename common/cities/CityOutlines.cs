/*
 * Turns the polygons of the built-in tile files into plain rings in metres. Tiles lists the files,
 * and Read takes one of these paths and returns an outline for each ring of each polygon, holes
 * included. Metres does the conversion for Read.
 */
using System.Numerics;
using Streethaul.VectorTiles;

namespace Streethaul.Common;

/// <summary>
/// A ring of a polygon of the built-in cities, in metres around its own middle. Its last point isn't a copy of the first.
/// </summary>
public sealed record CityOutline(string Tile, string Layer, string Class, Vector2[] Ring);

public static class CityOutlines
{
    /// <summary>
    /// Ordinal sorting keeps the order independent of the file system and the culture.
    /// </summary>
    public static string[] Tiles { get; } =
        [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "cities"), "*.pbf", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal)];

    public static List<CityOutline> Read(string path)
    {
        var name = Path.GetRelativePath(Path.Combine(AppContext.BaseDirectory, "cities"), path);
        var outlines = new List<CityOutline>();
        foreach (var layer in VectorTile.Read(File.ReadAllBytes(path), name).Layers)
        {
            // Metres per tile unit, which differs between layers if their extents do.
            var metres = (float)WebMercator.TileSize() / layer.Extent;
            foreach (var feature in layer)
            {
                if (feature.Type != GeometryType.Polygon)
                    continue;
                for (var part = 0; part < feature.Geometry.PartCount; part++)
                    outlines.Add(new CityOutline(name, layer.Name, feature["class"].ToString(), Metres(feature.Geometry[part], metres)));
            }
        }
        return outlines;
    }

    /// <summary>
    /// Drops the closing point and flips Y, which grows downwards in tiles. The middle is the mean
    /// of the corners: a square from (0,0) to (4,4) at one metre per unit has its mean at (2,-2)
    /// and ends up between -2 and 2.
    /// </summary>
    static Vector2[] Metres(ReadOnlySpan<TilePoint> part, float metres)
    {
        var ring = new Vector2[part.Length - 1];
        for (var i = 0; i < ring.Length; i++)
            ring[i] = new Vector2(part[i].X - part[0].X, part[0].Y - part[i].Y) * metres;
        var middle = ring.Aggregate(Vector2.Zero, (sum, p) => sum + p) / ring.Length;
        for (var i = 0; i < ring.Length; i++)
            ring[i] -= middle;
        return ring;
    }
}
