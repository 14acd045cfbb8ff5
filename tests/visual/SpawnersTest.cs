/*
 * Checks three helpers that follow the driver: trees of a landcover, announced street names and
 * the squares of ground. Each test moves the camera, adds signs or changes the tile, and then
 * looks at the objects or names that result. The camera is a separate object from the truck, so
 * trees can come and go while the truck stands still.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class SpawnersTest : IDisposable
{
    readonly SmallTown town = new();
    readonly Transform eye;

    public SpawnersTest() => eye = town.Scene.Create("Cockpit Camera").Transform;
    public void Dispose() => town.Dispose();

    [Fact]
    public void A_tree_returns_with_the_same_size_and_stays_when_another_spawner_ends()
    {
        var park = town.Truck.Object.Add<LandcoverObjectSpawner>();
        var other = town.Truck.Object.Add<LandcoverObjectSpawner>();
        foreach (var spawner in (LandcoverObjectSpawner[])[park, other])
            spawner.Initialize(CityRecords.Look, town.Truck, town.Pools.Transform);
        park.AddSpawnPoint(new(0, 0, 499), SpawnClass.PineTree);
        // Spawned trees are children of the truck, so their scales are read from there after two
        // frames.
        Vector3[] SizesFrom(float z)
        {
            eye.Position = new(0, 0, z);
            town.Run(2);
            return [.. town.Truck.Children.Select(tree => tree.LocalScale)];
        }

        var size = Assert.Single(SizesFrom(0));
        // One metre back, the tree is 500 m away instead of 499 and must vanish.
        Assert.Empty(SizesFrom(-1));
        // The tree is hidden now. It must still return for park, with its old size, after the
        // other spawner has ended.
        other.Dispose();
        Assert.Equal(size.X, Assert.Single(SizesFrom(0)).X, 1e-4f);
        park.Dispose();
        Assert.Empty(SizesFrom(0));
    }

    [Fact]
    public void The_street_ahead_of_the_driver_is_announced_until_a_nearer_one_is_found()
    {
        var names = town.Truck.Object.Add<StreetNameManager>();
        var announced = new List<string>();
        StreetNameManager.StreetNameChanged += announced.Add;
        // The camera stays at the origin. Across is nearest but turned by 0 degrees, and Far is
        // beyond Along, so neither is announced. Nearer at 40 replaces Along at 60, and its yaw of
        // -90 counts like 90.
        foreach (var (name, z, yaw) in ((string, float, float)[])
        [
            ("Along", 60, 90), ("Across", 10, 0), ("Far", 85, 90), ("Nearer", 40, -90)
        ])
        {
            var text = town.Scene.Create(name).Add<WorldText>();
            text.Transform.Place(new(0, 0, z), Rotations.Yaw(yaw));
            names.AddStreetName(text.Transform, text, name);
            town.Run(2);
        }
        Assert.Equal(["Along", "Nearer"], announced);
    }

    [Fact]
    public void Nine_squares_of_ground_follow_the_truck_from_tile_to_tile()
    {
        const float side = 2446;
        var ground = town.Scene.Create("Ground").Add<GroundSpawning>(g => g.configuration = CityRecords.Look);
        ground.Run(() => { });
        // The step from 1 to 5 leaves no old square in place, so all nine must move: columns 4 to
        // 6, rows -1 to 1.
        foreach (var column in (int[])[0, 1, 5])
        {
            ground.SpawnGround(column, 0, SmallTown.AddTile(column).TileID);
            // Dividing by the side turns positions into tile numbers, and inactive squares do not
            // count.
            var squares = ground.Transform.Children.Where(square => square.Object.IsActive)
                .Select(square => (MathF.Round(square.Position.X / side), MathF.Round(square.Position.Z / side)));
            Assert.Equal([.. from x in (float[])[-1, 0, 1] from z in (float[])[-1, 0, 1] select (column + x, z)], squares.Order());
        }
    }
}
