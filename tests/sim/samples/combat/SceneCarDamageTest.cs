/*
 * Checks the end of cars that are scene objects: the leap of a traffic car and its removal, the
 * look of a wreck, and the state of a car that comes back from the pool. The first test takes a
 * car from the running "chase" scene, and the others clone a small template in a scene that holds
 * little more than a PoolManager. Damage is dealt directly through the health components, without
 * bullets.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class SceneCarDamageTest : IDisposable
{
    /// <summary>
    /// The fixed seed and the repeatable mode give the traffic the same course in each run.
    /// </summary>
    readonly Host host = new() { Random = new Random(4), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_traffic_car_that_is_a_scene_object_leaps_at_its_last_hit_and_is_removed_with_its_entity_three_seconds_later()
    {
        host.Load("chase", SampleScenes.All["chase"]);
        host.StepFor(3);
        var view = VisibleWorld.Of(host).MainCamera!.Transform.Position;
        var car = host.FindAll<HybridCarHealth>().MinBy(car => Vector3.Distance(car.Transform.Position, view))!; // far cars have no physics
        var entity = car.Get<IHybridEntityRef>()!.RelatedEntity;
        Assert.NotEqual(Entity.Null, entity);
        Assert.True(DefaultWorldHolder.Of(host).Entities.Has<PlayerTargetComponent>(entity), "The crosshair can't lock on to the car.");
        // Nineteen points must leave the car alive, so that the single point after them is the
        // last hit.
        car.TakeDamage(19, car.Transform.Position, Vector3.UnitX);
        host.StepFor(0.5f);
        Assert.True(car.IsAlive);
        car.TakeDamage(1, car.Transform.Position, Vector3.UnitX);
        float highest = 0;
        // The loop covers 2.8 seconds, after which the entity must still exist. The 0.4 seconds
        // that follow lead past the three-second mark.
        for (var i = 0; i < 140; i++)
        {
            host.Step(0.02f);
            highest = MathF.Max(highest, car.Transform.Position.Y);
        }
        Assert.InRange(highest, 1.5f, 5); // the faster it was, the higher it leaps
        Assert.True(DefaultWorldHolder.Of(host).Entities.Exists(entity));
        host.StepFor(0.4f);
        Assert.False(DefaultWorldHolder.Of(host).Entities.Exists(entity));
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void A_wreck_is_black_and_fades_away_and_has_its_paint_back_when_it_is_taken_from_the_pool()
    {
        host.Load("Street", static scene => scene.Create("Pools").Add<PoolManager>());
        host.Step(0.02f);
        var (whole, red) = (new Material(Shaders.Lit), new PropertyBlock());
        red.SetColor("_Color", Color.Red);
        var template = new Template("Car", o =>
        {
            o.Scene.Create("Body", o).Add<MeshRenderer>(r =>
            {
                r.Material = whole;
                r.Properties = red;
            });
            o.Add<HybridCarHealth>();
            o.Add<CarVfxBehaviour>();
        });
        // The first round wrecks a new car and sends it back to the pool. The second finds out
        // whether the next car has the first material and properties again instead of the burnt
        // ones.
        for (var life = 0; life < 2; life++)
        {
            var car = ObjectPoolHelper.Clone(template)!;
            var body = car.GetInChildren<MeshRenderer>().Single();
            Assert.Equal((whole, red), (body.Material, body.Properties));
            car.Get<HybridCarHealth>()!.TakeDamage(4);
            // The wreck is still solid after one second, nearly faded after 2.9 and back in the
            // pool after 3.1.
            host.StepFor(1);
            Assert.Equal((WreckedHull.Burnt, 1), (body.Material, body.Properties!.GetFloat("_fade")));
            host.StepFor(1.9f);
            Assert.InRange(body.Properties!.GetFloat("_fade"), 0.01f, 0.2f);
            host.StepFor(0.2f);
            Assert.False(car.IsActive);
        }
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void A_car_that_the_player_wrecked_is_whole_when_it_is_taken_from_the_pool_again()
    {
        host.Load("Street", static scene => scene.Create("Pools").Add<PoolManager>());
        host.Step(0.02f);
        var template = new Template("Car", static o => o.Add<PlayerCarHealth>());
        var car = ObjectPoolHelper.Clone(template)!;
        var health = car.Get<PlayerCarHealth>()!;
        var ended = 0;
        health.OnDeathEffectFinished += _ => ended++;
        // Three points are not enough and the fourth wrecks the car, which goes inactive within
        // the same call.
        health.TakeDamage(3);
        Assert.True(car.IsActive);
        health.TakeDamage(1);
        Assert.False(car.IsActive);

        Assert.Same(car, ObjectPoolHelper.Clone(template));
        Assert.True(health.IsAlive);
        // The handler is still attached, since it is the same object. Waiting longer than HideTime
        // shows that the end of the first life isn't announced during the second.
        host.StepFor(health.HideTime + 1);
        Assert.Equal(0, ended);
    }
}
