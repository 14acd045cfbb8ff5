using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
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
        truck.Place(new(-1.3f, 0, Side / 2), Quaternion.Identity); // along the western wall
        var box = new Bounds(new(0, 2, 0), new(2.5f, 3, Side));

        int before = CountInside();
        int all = CountHanging();
        Assert.NotEqual(0, before);
        trim.RollUpAwningsNear(truck, box);
        Assert.Equal(0, CountInside());
        Assert.InRange(CountHanging(), 1, all - before);

        trim.AddTo(house, isNear: true);
        Assert.Equal(before, CountInside());

        int CountInside() => Hems().Count(point => box.Contains(truck.ToLocal(point)));
        int CountHanging() => Hems().Count();

        // No other part of a house ends at this height.
        IEnumerable<Vector3> Hems() => o.GetInChildren<MeshRenderer>()
            .Where(shown => shown is { IsVisible: true, Mesh.Name: nameof(HouseTrim) })
            .SelectMany(shown => shown.Mesh!.Positions.ToArray())
            .Where(point => MathF.Abs(point.Y - Awning.Hem) < 0.01f)
            .Select(o.Transform.ToWorld);
    }
}
