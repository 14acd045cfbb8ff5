/*
 * Places one sign and measures its upper corners in the window, first from 300 m behind its
 * viewpoint and then from the viewpoint itself.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

public class SightSignsTest
{
    /// <summary>A sign that can be read from far away used to be so large that a visitor saw only its lower edge.</summary>
    [Fact]
    public void A_sign_can_be_read_from_far_away_and_is_seen_whole_from_near_by()
    {
        using var host = new Host();
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        Viewpoint near = default;
        Camera eye = null!;
        host.Load("signs", scene =>
        {
            var signs = new SightSigns(new Town(scene));
            signs.Add("Priority road", x: 192, z: 210, subject: 170);
            near = signs.Sights[0];
            eye = scene.Create("Camera").Add<Camera>();
            eye.Transform.Place(near.Position - new Vector3(0, 0, 300), Quaternion.Identity);
        });
        host.Step(0.02f);
        // At least 8 % of the window's width, about 102 of 1280 pixels. Seen from behind, the
        // difference would be negative and fail as well.
        Assert.True(Corner(1).X - Corner(-1).X > 0.08f);

        eye.Transform.Place(near.Position, Rotations.Look(near.Direction));
        host.Step(0.02f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Assert.InRange(Corner(side).X, 0, 1);
            Assert.InRange(Corner(side).Y, 0, 1);
        }

        // Position in the window, from 0 to 1.
        Vector3 Corner(int side)
        {
            var sign = host.FindAll<MeshRenderer>().Single(static r => r.Object.Name == "SightSign").Transform;
            // The offset is scaled but not rotated, so this holds only for a sign whose width runs
            // along X. The corners lie 5.5 units to either side before scaling.
            return eye.WorldToViewport(sign.Position + new Vector3(side * 5.5f, 4.5f, 0) * sign.LocalScale);
        }
    }
}
