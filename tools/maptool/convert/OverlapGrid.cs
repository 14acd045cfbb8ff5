/*
 * Sorts shapes into square cells by their bounds, so that Overlaps compares a shape only with
 * those that share a cell with it. Add puts a shape in each cell its bounds touch.
 */
using NetTopologySuite.Geometries;

namespace Streethaul.Tools;

/// <summary>Tests whether a shape overlaps any of the shapes that were added before.</summary>
sealed class OverlapGrid(double cellSize)
{
    /// <summary>
    /// The share of the tested shape's area that may be covered without counting as an overlap: for
    /// 200 square units, up to 6.
    /// </summary>
    const double TouchingShare = 0.03;
    readonly Dictionary<(int, int), List<MapShape>> cells = [];

    public void Add(MapShape shape)
    {
        foreach (var cell in Cells(shape.EnvelopeInternal))
        {
            if (!cells.TryGetValue(cell, out var shapes))
                cells[cell] = shapes = [];
            shapes.Add(shape);
        }
    }

    public bool Overlaps(Polygon shape)
    {
        foreach (var cell in Cells(shape.EnvelopeInternal))
            if (cells.TryGetValue(cell, out var others))
                foreach (var other in others)
                    if (other.EnvelopeInternal.Intersects(shape.EnvelopeInternal) && other.Intersects(shape)
                        && other.Intersection(shape).Area > shape.Area * TouchingShare)
                        return true;
        return false;
    }

    IEnumerable<(int, int)> Cells(Envelope around)
    {
        for (var x = (int)Math.Floor(around.MinX / cellSize); x <= (int)Math.Floor(around.MaxX / cellSize); x++)
            for (var y = (int)Math.Floor(around.MinY / cellSize); y <= (int)Math.Floor(around.MaxY / cellSize); y++)
                yield return (x, y);
    }
}
