using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Xunit;

namespace Streethaul.Tests;

public sealed class CollisionPenaltyTest : IDisposable
{
    readonly Host host = Hubs.Start();
    readonly List<(float Hit, float Total)> penalties = [];

    public void Dispose() => host.Dispose();

    CollisionPenaltyHandler Begin(int reward, float cargoPenalty, PalloweCarController? truck = null)
    {
        var mission = new Mission
        {
            CachedData = new()
            {
                cargoCollisionPenaltyPercentage = cargoPenalty,
                Rewards = [new() { type = eReward.Cash, value = reward }]
            },
        };
        var data = Game.Instance.Player.missionData;
        data.availableMissions.Add(mission);
        data.activeMissionIndex = data.availableMissions.Count - 1;
        var o = truck?.Object ?? host.ActiveScene!.Create("Handler");
        var handler = o.Add<CollisionPenaltyHandler>(h => h.carController = truck);
        handler.OnPenaltyApplied += (hit, total) => penalties.Add((MathF.Round(hit, 3), total));
        return handler;
    }

    [Theory]
    [InlineData(1000, 0.1, new[] { 10f, 50, 120 }, new[] { 55f, 75, 100 }, new[] { 55f, 130, 230 })]
    [InlineData(1000, 0.1, new[] { 120f, 100, 100 }, new[] { 100f, 100, 100 }, new[] { 100f, 200, 250 })]
    [InlineData(10, 0.25, new[] { 100f, 100 }, new[] { 2.5f, 2.5f }, new[] { 2f, 2 })]
    [InlineData(100, 0, new[] { 30f, 90 }, new[] { 1f, 1 }, new[] { 1f, 2 })]
    public void Faster_hits_cost_more_up_to_a_quarter_of_the_reward(
        int reward,
        double cargoPenalty,
        float[] speeds,
        float[] hits,
        float[] totals)
    {
        var handler = Begin(reward, (float)cargoPenalty);
        foreach (var speed in speeds)
            handler.ApplyPenalty(speed);
        Assert.Equal(hits.Zip(totals), penalties);
    }

    [Fact]
    public void A_hit_at_a_wall_costs_once_a_second_and_a_gentle_touch_nothing()
    {
        var scene = host.Load("Road", s =>
        {
            Box(s, "Ground", Layers.Ground, new(0, -1, 0), new(400, 2, 400));
            Box(s, "Wall", Layers.Default, new(0, 2, 30), new(20, 4, 1));
        }, additive: true);
        var truck = scene.Create(PlayerTruck.Template).Get<PalloweCarController>()!;
        Begin(1000, 0.1f, truck).penaltyLayers = Layers.Everything & ~Layers.Mask(Layers.Ground);
        Drive(truck, 1, seconds: 4.5f);
        Assert.Single(penalties);
        Assert.InRange(penalties[0].Hit, 60, 80);

        truck.vehicleRB!.Place(new(0, 0, 25), Quaternion.Identity);
        truck.vehicleRB.Velocity = Vector3.Zero;
        Drive(truck, 0.1f, seconds: 3);
        Assert.Single(penalties);
    }

    [Fact]
    public void A_hit_at_a_car_costs_once_makes_a_sound_and_hardly_slows_the_truck()
    {
        var scene = host.Load("Road", s => Box(s, "Ground", Layers.Ground, new(0, -1, 0), new(800, 2, 800)), additive: true);
        var truck = scene.Create(PlayerTruck.Template).Get<PalloweCarController>()!;
        Begin(1000, 0.1f, truck).penaltyLayers = Layers.Everything & ~Layers.Mask(Layers.Ground, Layers.Vaduv);
        scene.Create(CarHull.Templates[0]).Transform.Position = new(0.3f, 0, 30);
        truck.vehicleRB!.Velocity = Vector3.UnitZ * 50 / 3.6f;
        var slowest = float.MaxValue;
        var isHeard = false;
        var hits = truck.Get<CollisionSound>()!.Source;
        for (var i = 0; i < 5; i++)
        {
            Drive(truck, 0.5f, seconds: 1);
            slowest = MathF.Min(slowest, truck.currentSpeed);
            isHeard |= hits.IsPlaying;
        }
        Assert.Single(penalties);
        Assert.InRange(slowest, 20, 50);
        Assert.True(isHeard);
    }

    [Fact]
    public void Scraping_along_a_railing_costs_once_a_second_however_many_pieces_it_has()
    {
        var railing = new Prop(BridgeModels.Railing, BridgeModels.Solid);
        var scene = host.Load("Road", s =>
        {
            Box(s, "Ground", Layers.Ground, new(0, -1, 0), new(400, 2, 400));
            for (var z = 0f; z < 120; z += BridgeModels.Solid.X)
                railing.Place(s, new(3, 0, z), -90);
        }, additive: true);
        var truck = scene.Create(PlayerTruck.Template).Get<PalloweCarController>()!;
        Begin(1000, 0.02f, truck).penaltyLayers = Layers.Everything & ~Layers.Mask(Layers.Ground);
        truck.vehicleRB!.Place(Vector3.Zero, Rotations.Yaw(10));
        truck.vehicleRB.Velocity = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(10)) * 20;
        Drive(truck, 1, seconds: 1.2f);
        Assert.Single(penalties);
    }

    void Drive(PalloweCarController truck, float pedal, float seconds)
    {
        truck.OnAccelerate(pedal);
        for (var i = 0; i < seconds * 60; i++)
            host.Step(1 / 60f);
    }

    static void Box(Scene scene, string name, int layer, Vector3 center, Vector3 size)
    {
        var o = scene.Create(name);
        o.Layer = layer;
        o.Transform.Position = center;
        o.Add<BoxCollider>(c => c.Size = size);
    }
}
