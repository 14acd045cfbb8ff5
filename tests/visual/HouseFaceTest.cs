/*
 * Checks that a house's seed in the render data depends on VariantPlace and not on where its
 * object stands.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Visual;

public class HouseFaceTest
{
    /// <summary>A pooled object can show another house within a frame, and the scene's origin moves.</summary>
    [Fact]
    public void A_house_looks_the_same_with_any_pooled_object_and_any_origin()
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
        // Steps one frame after the change and reads the seed of the first drawn object, which is
        // the house because the scene has no other mesh.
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
        // Position differs from the first call but VariantPlace is the same, so the seed must be
        // equal.
        Assert.Equal(first, Face(new(7, 0, 40), new(300, 0, 20)));
    }
}
