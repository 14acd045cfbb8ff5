using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Bench;

static class StreetHoles
{
    const float Near = 150;

    /// <summary>Returns the points of nearby streets and junctions at which no surface is drawn.</summary>
    public static List<Vector3> Around(SceneObject city, Vector3 place)
    {
        var surface = new PaintedSurface(city.GetInChildren<MeshRenderer>().Where(r => IsStreet(r) && Reaches(r, place)));
        var holes = new List<Vector3>();
        TileData.ForAllReadyTiles(tile =>
        {
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
                if (road.ProximityCheck(place) < Near * Near)
                    holes.AddRange(OnCurve(road).Where(IsHole));
            foreach (var junction in tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [])
                if (IsHole(junction.intersectionPoint))
                    holes.Add(junction.intersectionPoint);
        });
        return holes;

        bool IsHole(Vector3 p) => Vector3.Distance(p, place) < Near && !surface.Covers(p);
    }

    /// <summary>
    /// Returns the points of the road as it is drawn. Its waypoints end where the street ends on the map. Where two junctions were joined
    /// into one, the street is drawn up to the new junction, so its ends are taken from the spline.
    /// </summary>
    static IEnumerable<Vector3> OnCurve(Road road) =>
        road.splinePoints.Count < 6
            ? road.roadWaypointPoints!
            : [road.splinePoints[0], .. road.roadWaypointPoints![1..^1], road.splinePoints[^3]];

    static bool IsStreet(MeshRenderer r) => r is { IsVisible: true, Mesh: not null, Object.Name: "Road" or "JunctionT" or "JunctionCross" };

    static bool Reaches(MeshRenderer r, Vector3 place) =>
        Vector3.Distance(Bounds.Around(r.Mesh!.Positions).Transformed(r.Transform.World).ClosestPoint(place), place) < Near;
}
