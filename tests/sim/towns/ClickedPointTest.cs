using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class ClickedPointTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    /// <summary>The camera looks straight down on a bridge with an invisible trigger above it.</summary>
    [Theory]
    [InlineData(PathSelectorBase.SurfaceType.FlatPlane, Layers.Everything, 0)]
    [InlineData(PathSelectorBase.SurfaceType.Raycast, Layers.Everything, 5)]
    [InlineData(PathSelectorBase.SurfaceType.Raycast, 1 << Layers.Ground, null)]
    public void A_click_hits_the_ground_or_an_object_on_it(PathSelectorBase.SurfaceType surface, int mask, int? height)
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        TrafficPathSelector selector = null!;
        Camera eye = null!;
        host.Load("Bridge", scene =>
        {
            eye = scene.Create("Eye").Add<Camera>();
            eye.Transform.Place(new(3, 40, 7), Rotations.Look(-Vector3.UnitY, Vector3.UnitZ));
            scene.Create("Bridge").Add<BoxCollider>(b =>
            {
                b.Center = new(0, 4.5f, 0);
                b.Size = new(30, 1, 30);
            });
            scene.Create("Trigger").Add<BoxCollider>(b =>
            {
                b.Center = new(0, 9, 0);
                b.Size = new(30, 1, 30);
                b.IsTrigger = true;
            });
            var o = scene.Create("Selector");
            var service = o.Add<TrafficCustomPathService>();
            selector = o.Add<TrafficPathSelector>(s =>
            {
                s.entityCustomPathService = service;
                s.destinationType = PathSelectorBase.DestinationType.CustomPoint;
                s.surfaceType = surface;
                s.surfaceMask = mask;
            });
        });
        host.Input.Post(InputEvent.PointerMoved(new(640, 360), Vector2.Zero));
        host.Step(0.02f);

        Assert.Equal(height is not null, selector.GetPoint(out var point));
        if (height is { } y)
            Assert.Equal(0, Vector3.Distance(new(3, y, 7), point), 0.05f);
        eye.Transform.Rotation = Rotations.Look(new(0, 0.1f, 1));
        Assert.False(selector.GetPoint(out _));
    }
}
