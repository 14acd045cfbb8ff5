using NetTopologySuite.Geometries;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>
/// The pieces of one shape in one tile, rounded to whole tile units. A piece that is too small to have a length or area is left out.
/// </summary>
sealed class TilePieces(int left, int top)
{
    public List<TilePoint[]> Parts { get; } = [];

    public void AddPoint(Coordinate point) => Parts.Add([Round(point)]);

    public void AddLine(Coordinate[] line)
    {
        if (WithoutRepeats(line) is { Length: >= 2 } points)
            Parts.Add(points);
    }

    public void AddArea(Polygon area)
    {
        if (!AddRing(area.ExteriorRing, isHole: false))
            return;
        foreach (var hole in area.InteriorRings)
            AddRing(hole, isHole: true);
    }

    bool AddRing(LineString ring, bool isHole)
    {
        var points = WithoutRepeats(ring.Coordinates);
        var area = DoubleArea(points);
        if (points.Length < 4 || area == 0)
            return false;
        if (area > 0 == isHole)
            Array.Reverse(points);
        Parts.Add(points);
        return true;
    }

    /// <summary>The area is positive if the ring runs clockwise, as seen on the map.</summary>
    static long DoubleArea(TilePoint[] ring)
    {
        long area = 0;
        for (var i = 1; i < ring.Length; i++)
            area += (long)ring[i - 1].X * ring[i].Y - (long)ring[i].X * ring[i - 1].Y;
        return area;
    }

    TilePoint[] WithoutRepeats(Coordinate[] line)
    {
        var points = new List<TilePoint>(line.Length);
        foreach (var position in line)
        {
            var point = Round(position);
            if (points.Count == 0 || points[^1] != point)
                points.Add(point);
        }
        return [.. points];
    }

    TilePoint Round(Coordinate position) => new((int)Math.Round(position.X - left), (int)Math.Round(position.Y - top));
}
