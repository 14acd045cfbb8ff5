using System.Numerics;
using Streethaul.App;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A fence keeps the player inside the town.</summary>
public sealed class TownFenceTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    [Theory]
    [InlineData("on-foot")]
    [InlineData("chase")]
    public void A_player_on_foot_stops_at_the_fence(string scene)
    {
        Load(scene, 1);
        var tracker = host.FindAll<PlayerActorTracker>().Single();
        var start = Fence.Position - 3 * Fence.Forward;
        if (tracker.Actor!.Get<CharacterController>() is null)
            host.EntityWorld!.Entities.Write<LocalTransform>(tracker.PlayerEntity).Position = start;
        else
            tracker.Actor.Transform.Position = start;
        host.StepFor(0.2f);
        host.Input.Post(InputEvent.KeyDown(Key.W));
        host.StepFor(3);
        Assert.InRange(Fence.Position.Z - tracker.Actor.Transform.Position.Z, 0, 1);
    }

    [Fact]
    public void A_car_stops_at_the_fence()
    {
        Load("custom-roads", 1);
        host.Input.Post(InputEvent.KeyDown(Key.E));
        host.StepFor(0.2f);
        var car = host.FindAll<MarketCars>().Single().Car;
        ref var place = ref host.EntityWorld!.Entities.Write<LocalTransform>(car);
        place.Position = Fence.Position - 30 * Fence.Forward + place.Position.Y * Vector3.UnitY;
        place.Rotation = Fence.Rotation;
        host.Input.Post(InputEvent.KeyDown(Key.W));
        var nearest = float.MaxValue;
        for (var i = 0; i < 80; i++)
        {
            host.StepFor(0.1f);
            nearest = Math.Min(nearest, Fence.Position.Z - host.EntityWorld.Entities.Read<LocalTransform>(car).Position.Z);
        }
        Assert.InRange(nearest, 0, 4);
    }

    /// <summary>The northern side of the fence.</summary>
    Transform Fence =>
        host.FindAll<MeshRenderer>().Where(static o => o.Object.Name == "Fence").MaxBy(static o => o.Transform.Position.Z)!.Transform;

    void Load(string scene, float seconds)
    {
        StartScenes.Define(host);
        host.Load(scene);
        host.StepFor(seconds);
        for (var wait = 0; wait < 1000 && host.FindAll<SimulationBootstrap>().Any(static start => start.Progress < 1); wait++)
        {
            Thread.Sleep(1);
            host.Step(0.02f);
        }
    }

    public void Dispose() => host.Dispose();
}
