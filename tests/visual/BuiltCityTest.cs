/*
 * Checks the finished city for gaps in its streets and for colliders that match what is drawn. The
 * city comes from the shared collection fixture, so each test adds to the frames that earlier
 * tests have stepped. Both tests measure from Place, the position around which the manager shows
 * features.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Visual;

[Collection(BuiltCity.Shared.Name)]
public class BuiltCityTest
{
    readonly BuiltCity city;

    public BuiltCityTest(BuiltCity city)
    {
        this.city = city;
        city.Host.Step(1 / 30f);
    }

    Vector3 Place => city.Manager.visualizerTransform.Position;

    [Fact]
    public void Every_street_near_by_has_a_surface_without_holes()
    {
        // A neighbouring tile may have been added only now. Its streets are built one a frame.
        var holes = Holes();
        // Waits for up to 10 simulated seconds and measures again after each, so it stops early
        // once no hole is left.
        for (var second = 0; holes.Count > 0 && second < 10; second++, holes = Holes())
            for (var frame = 0; frame < 30; frame++)
                city.Host.Step(1 / 30f);
        Assert.True(holes.Count == 0, $"{holes.Count} holes, the first at {holes.FirstOrDefault()}");
    }

    List<Vector3> Holes()
    {
        var surface = new PaintedSurface(city.Shown("Road", "JunctionT", "JunctionCross"));
        var holes = new List<Vector3>();
        TileData.ForAllReadyTiles(tile =>
        {
            // A tile without roads gives null here, and the limit is squared because
            // ProximityCheck is compared with 200 * 200.
            foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
                if (road.ProximityCheck(Place) < 200 * 200)
                    holes.AddRange(road.roadWaypointPoints!.Where(p => !surface.Covers(p)));
        });
        return holes;
    }

    [Fact]
    public void Wheels_touch_the_ground_and_a_house_stops_a_truck()
    {
        var physics = PhysicsWorld.Of(city.Host);
        physics.Sync();
        Assert.True(physics.Raycast(Place + new Vector3(0, 50, 0), -Vector3.UnitY, 100, out var ground, 1 << Layers.Ground));
        Assert.InRange(ground.Point.Y, -0.05f, 0.03f);

        var house = city.Shown("Building").First(r => r.Get<MeshCollider>()!.Mesh is not null);
        var mesh = house.Mesh!;
        // The first triangle with a nearly horizontal normal belongs to a wall, and times 3 its
        // number becomes an index into Triangles.
        var wallStart =
            Enumerable.Range(0, mesh.Triangles.Length / 3).First(t => MathF.Abs(mesh.Normals[mesh.Triangles[3 * t]].Y) < 0.1f) * 3;
        var corners = mesh.Triangles[wallStart..(wallStart + 3)];
        var middle = (mesh.Positions[corners[0]] + mesh.Positions[corners[1]] + mesh.Positions[corners[2]]) / 3;
        var outwards = mesh.Normals[corners[0]];
        // The ray starts one normal's length outside the wall and runs back 2, so it must cross
        // the wall's plane.
        Assert.True(physics.Raycast(house.Transform.ToWorld(middle + outwards), -outwards, 2, out var wall, 1 << Layers.Default));
        Assert.Equal("Building", wall.Collider.Object.Name);
    }
}
