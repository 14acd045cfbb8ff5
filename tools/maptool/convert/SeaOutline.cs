using NetTopologySuite.Geometries;
using NetTopologySuite.Geometries.Utilities;
using NetTopologySuite.Operation.Union;

namespace Streethaul.Tools;

/// <summary>Finds the sea south of a city: the area that is far away from everything on land.</summary>
sealed class SeaOutline(GeometryFactory factory, double metresPerUnit)
{
    const double ReachOfLand = 170, Shore = 140; // metres
    const double SmallestSea = 300_000; // square metres

    public MapShape Find(Envelope window, IEnumerable<MapShape> mapped)
    {
        var land = UnaryUnionOp.Union(mapped.Select(g => g.Buffer(ReachOfLand / metresPerUnit, 3)).ToList());
        var open = factory.ToGeometry(window).Difference(land);
        var waters = Enumerable.Range(0, open.NumGeometries).Select(open.GetGeometryN)
            .Where(g => g.EnvelopeInternal.MaxY >= window.MaxY - 1 && g.Area * metresPerUnit * metresPerUnit > SmallestSea);
        return GeometryFixer.Fix(
            UnaryUnionOp.Union(waters.Select(g => g.Buffer(Shore / metresPerUnit, 6)).ToList()) ?? factory.CreatePolygon());
    }
}
