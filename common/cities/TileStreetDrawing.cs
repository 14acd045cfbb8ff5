using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Tiles;

namespace Streethaul.Common;

/// <summary>The middle lines of a tile's asphalt, as it is drawn.</summary>
static class TileStreetDrawing
{
    /// <summary>Adds the curves of the streets, and the straight arms of junctions that are drawn as separate patches.</summary>
    public static void AddStreets(this CentreLines drawn, Tile tile)
    {
        const int steps = 16;
        foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
        {
            List<Vector3> curve = [];
            for (var k = 0; k < LineMath.GetSplineCurveCount(road.splinePoints); k++)
            {
                LineMath.GetCurvePoints(road.splinePoints, k, out var a, out var b, out var c, out var d);
                for (var i = 0f; i <= steps; i++)
                    curve.Add(LineMath.CubicBezier(a, b, c, d, i / steps));
            }
            drawn.Add(curve);
        }
        foreach (var junction in tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [])
        {
            if (!junction.IsTJunction && !junction.IsXJunction)
                continue;
            foreach (var arm in junction.junctionRoads)
                drawn.Add(
                    [junction.intersectionPoint, junction.intersectionPoint + arm.roadDirection.Normalized() * EasyJunction.X_T_Extends_Z]);
        }
    }
}
