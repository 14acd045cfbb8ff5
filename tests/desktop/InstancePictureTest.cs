using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Splines;
using Streethaul.Tests.Splines;
using Xunit;

namespace Streethaul.Tests;

[Collection("Window")]
public class InstancePictureTest
{
    [Theory]
    [InlineData(ShadowCastingMode.On, true, true, true)]
    [InlineData(ShadowCastingMode.Off, true, true, false)]
    [InlineData(ShadowCastingMode.ShadowsOnly, true, false, true)]
    [InlineData(ShadowCastingMode.On, false, false, false)]
    [InlineData(ShadowCastingMode.TwoSided, false, false, true)]
    public void A_sheet_on_a_spline_casts_a_shadow_as_its_spline_says(ShadowCastingMode mode, bool facesUp, bool isSeen, bool hasShadow) =>
        Assert.Equal((isSeen, hasShadow), Show(mode, facesUp));

    [Fact]
    public void Copies_with_a_common_box_are_drawn_while_it_is_in_view()
    {
        Assert.Equal((true, true), Show(ShadowCastingMode.On, facesUp: true, new(new(0, 0, 10), new(20))));
        Assert.Equal((false, false), Show(ShadowCastingMode.On, facesUp: true, new(new(0, 0, -900), new(20))));
    }

    static (bool IsSeen, bool HasShadow) Show(ShadowCastingMode mode, bool facesUp, Bounds bounds = default)
    {
        var at = DrawnGround.Draw(scene =>
        {
            var m = new MeshBuilder();
            m.Quad(new(-1.5f, 0, -1.5f), new(-1.5f, 0, 1.5f), new(1.5f, 0, 1.5f), new(1.5f, 0, -1.5f), new Color(1, 0, 0));
            var spline = StreetSplines.AddStreet(scene, new(0, 4, -30), new(0, 4, 30));
            spline.InstancingCastShadows = mode;
            var turn = facesUp ? Quaternion.Identity : Rotations.Euler(0, 0, 180);
            spline.CreateSplineInstance(m.ToMesh("Sheet"), CityMaterials.Plain, new(0, 0, 30), turn, Vector3.One);
            spline.instanceBatches.Values.Single().Bounds = bounds;
        });
        var (sheet, below, lawn) = (at(new(0, 4, 0)), at(new(0.8f, 0, 0.8f)), at(new(10, 0, 0.8f)));
        return (sheet.R > 2 * sheet.G, below.G < 0.8f * lawn.G);
    }
}
