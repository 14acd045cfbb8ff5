/*
 * Plays through demo scenes as a visitor would and checks what he sees and hears. Input goes in as
 * posted gamepad events, and the results are read from the camera, the labels, the loaded scenes
 * and the voices that sound. The constructor defines the scenes on the host first, because the
 * tests then load them by name.
 */
using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player visits a demo town for the first time.</summary>
public sealed class VisitorTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(3), IsRepeatable = true };

    public VisitorTest() => StartScenes.Define(host);

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_visitor_reads_the_help_looks_round_tours_the_sights_and_returns_with_a_gamepad_alone()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        Servers.Connect(host);
        host.Input.Post(InputEvent.GamepadAdded(1));
        host.Load("town");
        var eye = VisibleWorld.Of(host).MainCamera!.Transform;
        var ahead = eye.Forward;
        // The stick stays pushed over until the event with 0 is posted below, so the camera turns
        // for the whole second.
        host.Input.Post(InputEvent.Axis(1, GamepadAxis.RightX, 1));
        host.StepFor(1);
        // Both directions are flattened and normalized, so only the turn about the vertical
        // counts. The angle has no sign: a turn to either side would do.
        Assert.InRange(
            Rotations.Degrees(MathF.Acos(Vector3.Dot(ahead.OnGround().Normalized(), eye.Forward.OnGround().Normalized()))),
            50, 65);
        Assert.Contains(host.FindAll<Label>(), static text => text.Text.Contains("roundabout"));
        Assert.Contains(host.FindAll<Label>(), static text => text.Text.Contains("Right stick"));

        host.Input.Post(InputEvent.Axis(1, GamepadAxis.RightX, 0));
        for (var i = 0; i < 3; i++)
            host.Hit(GamepadButton.RightShoulder);
        host.StepFor(2);
        var roundabout = host.FindAll<Roundabout>().Single().Transform.Position;
        // A dot product of 0.98 allows the view to miss the roundabout by about 11 degrees.
        Assert.InRange(Vector3.Dot(eye.Forward, (roundabout - eye.Position).Normalized()), 0.98f, 1);
        Assert.Contains(host.FindAll<Label>(), static text => text.Text.Contains("The roundabout"));

        host.Hit(GamepadButton.Menu);
        // Waits at most 500 steps, 10 s, for the town to go; the assertions below decide whether
        // it did.
        for (var i = 0; i < 500 && host.Scenes.Any(static scene => scene.Name == "town"); i++)
            host.Step(0.02f);
        Assert.Contains(host.Scenes, static scene => scene.Name == Scenes.Title);
        Assert.DoesNotContain(host.Scenes, static scene => scene.Name == "town");
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>
    /// The scenes move their cars in different ways. One has cars without hulls, which have no scene object that could play a sound.
    /// </summary>
    [Theory]
    [InlineData("town")]
    [InlineData("town-entities")]
    [InlineData("cars-bodiless")]
    [InlineData("own-controller")]
    public void The_visitor_hears_the_cars_that_pass(string scene)
    {
        host.Load(scene);
        var isHeard = false;
        for (var second = 0; second < 30 && !isHeard; second++)
        {
            host.StepFor(1);
            // A voice at zero volume doesn't count as heard. One audible sample within 30 s is
            // enough.
            isHeard = SoundWorld.Of(host).Take().Voices.Any(static voice => voice.Clip == Sounds.CarEngine && voice.Volume > 0);
        }
        Assert.True(isHeard);
    }
}
