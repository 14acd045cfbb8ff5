using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Visual;

public class HouseFaceTest
{
    /// <summary>Pools hand an object on from one house to the next within a frame, and the scene's origin moves.</summary>
    [Fact]
    public void A_house_keeps_its_face_whichever_object_shows_it_and_wherever_the_origin_lies()
    {
        using var host = new Host();
        var house = new MeshRenderer();
        host.Load("Test", s =>
        {
            s.Create("Camera").Add<Camera>();
            house = s.Create("House").Add<MeshRenderer>(r =>
            {
                r.Mesh = new HouseModel(4, 4, Roof.Flat, 0).Mesh;
                r.Material = CityMaterials.MediumBuilding;
            });
        });
        var taker = new PictureTaker();
        float Face(Vector3 place, Vector3 variant)
        {
            house.Transform.Position = place;
            house.VariantPlace = variant;
            host.Step(0.1f);
            return taker.Take(host).Objects.Data[0].Seed;
        }

        var first = Face(new(0, 0, 30), new(300, 0, 20));
        var second = Face(new(0, 0, 30), new(-80, 0, 75));
        Assert.NotEqual(first, second);
        Assert.Equal(first, Face(new(7, 0, 40), new(300, 0, 20)));
    }
}
