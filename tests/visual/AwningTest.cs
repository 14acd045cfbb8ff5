/*
 * Checks that fittings on house walls give way to a truck, come back when they are shown again,
 * and sit flush with the wall. A SmallTown supplies the scene and the truck. The first two tests
 * compare what is visible before, during and after the truck's visit, by counting awning vertices
 * or by naming the visible meshes. The last one reads the calculated positions from a tile without
 * drawing them.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Visual;

public class AwningTest
{
    const float Side = 32, Height = 21;

    /// <summary>Awnings have no colliders, so they used to cut through the truck's cab.</summary>
    [Fact]
    public void Awnings_near_a_truck_on_the_pavement_are_hidden_until_the_house_is_shown_again()
    {
        using var town = new SmallTown();
        var o = town.Scene.Create("House");
        o.Add<MeshRenderer>();
        var trim = o.Add<HouseTrim>();
        var house = new BuildingPolygon(SmallTown.Area(SmallTown.Square(0, 0, Side)), Height, 0, "#FFFFFF");
        trim.AddTo(house, isNear: true);
        o.Transform.Position = house.featureCenter;
        var truck = town.Truck;
        // The box is 2.5 wide, so around x = -1.3 it reaches from -2.55 to -0.05 and ends just
        // outside the wall at x = 0. What it contains hangs over the pavement.
        truck.Place(new(-1.3f, 0, Side / 2), Quaternion.Identity); // along the western wall
        var box = new Bounds(new(0, 2, 0), new(2.5f, 3, Side));

        var before = CountInside();
        var all = CountHanging();
        Assert.NotEqual(0, before);
        trim.RollUpAwningsNear(truck, box);
        Assert.Equal(0, CountInside());
        // An awning disappears as a whole, including hem points outside the box, so fewer than all
        // - before may remain. At least one must, since the other walls are out of reach.
        Assert.InRange(CountHanging(), 1, all - before);

        trim.AddTo(house, isNear: true);
        Assert.Equal(before, CountInside());

        // The box is given in the truck's own space, so the world positions of the hems are
        // converted before the test.
        int CountInside() => Hems().Count(point => box.Contains(truck.ToLocal(point)));
        int CountHanging() => Hems().Count();

        // No other part of a house ends at this height.
        IEnumerable<Vector3> Hems() => o.GetInChildren<MeshRenderer>()
            .Where(shown => shown is { IsVisible: true, Mesh.Name: nameof(HouseTrim) })
            .SelectMany(shown => shown.Mesh!.Positions.ToArray())
            .Where(point => MathF.Abs(point.Y - Awning.Hem) < 0.01f)
            .Select(o.Transform.ToWorld);
    }
    /// <summary>Canopies and balconies of the lowest row cut through the cab, too.</summary>
    [Fact]
    public void Canopies_and_low_balconies_near_a_truck_are_hidden_until_they_are_shown_again_but_doors_stay()
    {
        using var town = new SmallTown();
        // The box of the truck, added below, covers x from 1.2 to 3.6, heights up to 3.4 and z
        // from -4 to 4. The low balcony at 3.27 is within reach, the high one at 6.12 is above it,
        // and the last entrance at z = 40 is too far along the street.
        var entrance = OnWall(CityTemplates.BuildingEntrance, new(1, 0, 0));
        var low = OnWall(CityTemplates.Balcony, new(0.5f, 3.27f, 3));
        var high = OnWall(CityTemplates.Balcony, new(0.5f, 6.12f, 3));
        var farAway = OnWall(CityTemplates.BuildingEntrance, new(1, 0, 40));
        var truck = town.Truck;
        truck.Place(new(2.4f, 0, 0), Quaternion.Identity);
        truck.Object.Add<RollsUpAwnings>(a => a.Box = Bounds.FromMinMax(new(-1.2f, 0.5f, -4), new(1.2f, 3.4f, 4)));
        town.Run(frames: 10);
        // The entrance swaps its mesh for a bare door, so the house keeps its way in, while the
        // low balcony vanishes entirely.
        Assert.Equal("Door, nothing, Balcony, Entrance", Shown());

        foreach (var part in (MeshRenderer[])[entrance, low])
        {
            // The truck has to leave before the part is switched off and on, or the part would be
            // within its reach again when it reappears.
            truck.Position = new(100, 0, 0);
            part.Object.SetActive(false);
            part.Object.SetActive(true);
        }
        town.Run(frames: 10);
        Assert.Equal("Entrance, Balcony, Balcony, Entrance", Shown());

        string Shown() =>
            string.Join(", ", ((MeshRenderer[])[entrance, low, high, farAway]).Select(r => r.IsVisible ? r.Mesh!.Name : "nothing"));

        MeshRenderer OnWall(Template template, Vector3 position)
        {
            var o = town.Scene.Create(template);
            o.Transform.Place(position, Rotations.Yaw(90));
            return o.Get<MeshRenderer>()!;
        }
    }

    [Fact]
    public void Doors_and_balconies_touch_the_wall()
    {
        using var town = new SmallTown();
        var tile = SmallTown.AddTile(0);
        var house = new BuildingPolygon(SmallTown.Area(SmallTown.Square(0, 0, Side)), 12, 0, "#FFFFFF");
        var fittings = new TileBuildingEntranceAndBalconySpawnPoints(HousenumberPoint.Slot, BuildingPolygon.Slot);
        // The order matters: the door and wall found here are passed on to the balconies, and
        // FinalizeProcessing then hands the results to the tile, from which Check reads them.
        Assert.True(fittings.CalculateBuildingEntrancePosition(new(1, 0, Side / 2), house, out var door, out var wall));
        fittings.CalculateBuildingBalconies(house, door, wall);
        fittings.FinalizeProcessing(tile);
        Check(PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, HouseParts.Entrance);
        Check(PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot, HouseParts.Balcony);

        void Check(FeatureSlot slot, Mesh mesh) => Assert.All(tile.GetFeatures<PolygonalSpawnPositionFeature>(slot)!, feature =>
        {
            // The lowest Z of the mesh is its back. Turned by the feature's rotation and added to
            // its position, it gives the place where the fitting meets the house, which may sink
            // in by up to 0.15 but leave no gap.
            var back = feature.position + Vector3.Transform(mesh.Bounds.Min.Z * Vector3.UnitZ, feature.lookRotation);
            Assert.InRange(back.X, 0, 0.15f);
        });
    }
}
