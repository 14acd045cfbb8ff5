using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Bench;

static class StreetHoles
{
    const float Near = 150;

    /// <summary>The waypoints near by over which no street and no junction is shown.</summary>
    public static List<Vector3> Around(SceneObject city, Vector3 place)
    {
        var surface = new Tests.Visual.Surface(city.GetInChildren<MeshRenderer>().Where(r => IsStreet(r) && Reaches(r, place)));
        var holes = new List<Vector3>();
        TileData.ForAllReadyTiles(tile =>
        {
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
                if (road.ProximityCheck(place) < Near * Near)
                    holes.AddRange(road.roadWaypointPoints!.Where(p => Vector3.Distance(p, place) < Near && !surface.Covers(p)));
        });
        return holes;
    }

    static bool IsStreet(MeshRenderer r) => r is { IsVisible: true, Mesh: not null, Object.Name: "Road" or "JunctionT" or "JunctionCross" };

    static bool Reaches(MeshRenderer r, Vector3 place) =>
        Vector3.Distance(Bounds.Around(r.Mesh!.Positions).Transformed(r.Transform.World).ClosestPoint(place), place) < Near;
}
