/*
 * Scales each point and then shifts it by Left and Top, keeping the order of parts and points.
 * With a Scale of 2 and a Left of 100, an X of 30 becomes 160.
 */
using NetTopologySuite.Geometries;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>Converts positions in a source tile to positions in the <see cref="TileWindow"/>.</summary>
readonly record struct SourcePlacing(double Scale, double Left, double Top)
{
    public Coordinate[][] Parts(TileGeometry geometry)
    {
        var parts = new Coordinate[geometry.PartCount][];
        for (var i = 0; i < parts.Length; i++)
        {
            var part = geometry[i];
            parts[i] = new Coordinate[part.Length];
            for (var k = 0; k < part.Length; k++)
                parts[i][k] = new(Left + part[k].X * Scale, Top + part[k].Y * Scale);
        }
        return parts;
    }
}
