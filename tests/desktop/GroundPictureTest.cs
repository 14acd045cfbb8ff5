using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;
using static Streethaul.Tests.DrawnGround;

namespace Streethaul.Tests;

/// <summary>The city's flat layers as the real renderer draws them, seen from above at an angle.</summary>
[Collection("Window")]
public class GroundPictureTest
{
    [Fact]
    public void A_narrow_strip_of_lawn_is_paved_and_a_wide_one_is_green_up_to_its_edge()
    {
        var at = Draw(scene =>
        {
            foreach (var (west, east) in ((float, float)[])[(-25, -13), (-11, 1), (13, 25)])
                Lay(scene, CityMaterials.Street, west, east, Color.Hex("bfb7a9"));
        });
        Assert.False(IsGreen(at(new(-12, 0, 0))));
        Assert.All((float[])[1.7f, 7, 12.3f], x => Assert.True(IsGreen(at(new(x, 0, 0)))));
    }

    [Fact]
    public void Objects_below_the_ground_are_only_visible_in_a_river_and_only_above_its_surface()
    {
        var at = Draw(scene =>
        {
            Lay(scene, CityMaterials.River, 0, 30, Color.White);
            Lay(scene, CityMaterials.Plain, -15, 8, Color.Hex("ff0000"), y: -2);
            Lay(scene, CityMaterials.Plain, 12, 20, Color.Hex("ff0000"), y: -5);
        });
        Assert.True(at(new(4, -2, 0)) is var pier && pier.R > 3 * pier.G, $"above the water {pier}");
        Assert.True(at(new(16, -5, 0)) is var drowned && drowned.B > drowned.R, $"under the water {drowned}");
        Assert.True(IsGreen(at(new(-8, -2, 0))));
    }

    [Fact]
    public void Headlights_among_street_lamps_leave_the_markings_of_a_junction_readable()
    {
        var at = Draw(scene =>
        {
            var sun = scene.Host.FindAll<Sun>().Single();
            sun.Intensity = 0.1f;
            sun.AmbientIntensity = 0.3f;
            sun.Night = 1;
            Lay(scene, CityMaterials.Street, -20, 20, Color.Hex("6b7078"));
            Lay(scene, CityMaterials.RoadPaint, -0.5f, 0.5f, Color.White);
            for (var lamp = 0; lamp < 4; lamp++)
                Parts.AddShadowless(scene.Create("Lamp"), StreetLampModel.SharedPool, CityMaterials.LightPool);
            var truck = scene.Create("Truck");
            truck.Transform.Position = new(0, 0, -9);
            Parts.AddBeam(truck, HeadlightBeam.Low);
        });
        var asphalt = at(new(1.5f, 0, 2));
        var paint = at(new(0, 0, 2));
        Assert.True(asphalt.G > 0.2f && paint.G - asphalt.G > 0.1f, $"asphalt {asphalt}, paint {paint}");
    }

    static bool IsGreen(Color color) => color.G > 1.1f * color.R && color.G > 1.1f * color.B;
}
