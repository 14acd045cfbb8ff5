/*
 * Follows a car entity from its first hit to its removal: the twitch, the smoke, the explosion,
 * the black wreck and the fading. The tests fire from the muzzle beside the car on a
 * ShootingRange, step the time and read the car's components, its hull entity and the effects in
 * the scene. A car takes twenty hits, and the waits are chosen around the flight of a bullet,
 * which needs less than 0.2 seconds from the muzzle to the car.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>How bullets damage cars that are entities.</summary>
public sealed class CarDamageTest : IDisposable
{
    /// <summary>Where the target car stands.</summary>
    static readonly Vector3 place = new(20, 0, 30);

    /// <summary>Where the muzzle is, beside the car.</summary>
    static readonly Vector3 muzzle = new(16, 1, 30);

    readonly ShootingRange range = new();

    public void Dispose() => range.Dispose();

    EntityManager Entities => range.Entities;

    /// <summary>
    /// While a car twitches, its hull entity's mesh is switched off, so a disabled MeshInstance is
    /// the sign to look for.
    /// </summary>
    bool IsShaking(Entity car) => !Entities.IsEnabled<MeshInstance>(Entities.Read<CarRelatedHullComponent>(car).HullEntity);

    /// <summary>
    /// The engine's effect is an entity of its own. Entity.Null means that the engine has none yet.
    /// </summary>
    string Smoke(Entity car) => Entities.Read<EngineDamageData>(car).RelatedEntity is var smoke && smoke != Entity.Null
        ? Entities.Read<EntityEffect>(smoke).Value.Name
        : "none";

    [Fact]
    public void A_car_twitches_at_each_hit_smokes_more_and_more_blows_up_at_the_twentieth_and_is_removed_ten_seconds_later()
    {
        var car = range.Park(place);
        range.Step(1);
        var smokes = new List<string>();
        for (var hit = 1; hit < 20; hit++)
        {
            range.Shoot(muzzle, Vector3.UnitX);
            // The bullet has landed by now and the twitch is still going on. It must be over when
            // the rest of the half second has passed, before the next shot.
            range.Step(0.24f);
            Assert.Equal((20 - hit, true), (Entities.Read<HealthComponent>(car).Value, IsShaking(car)));
            range.Step(0.26f);
            Assert.False(IsShaking(car));
            // Only changes are listed, each with the hit that brought it, so "4: Engine smoke"
            // stands for hits 4 to 11.
            if (smokes.Count == 0 || !smokes[^1].EndsWith(Smoke(car)))
                smokes.Add($"{hit}: {Smoke(car)}");
        }
        Assert.Equal(["1: Engine steam", "4: Engine smoke", "12: Engine fire"], smokes);

        range.Shoot(muzzle, Vector3.UnitX);
        range.Step(0.2f);
        float highest = 0;
        for (var i = 0; i < 150; i++)
        {
            range.Step(0.02f);
            highest = MathF.Max(highest, Entities.Read<LocalTransform>(car).Position.Y);
        }
        Assert.InRange(highest, 3.5f, 4.6f);
        // The last shot was about 9.7 seconds ago after this step and about 10.7 after the next
        // one, so the removal must fall in between.
        range.Step(6.5f);
        Assert.True(Entities.Exists(car));
        range.Step(1);
        Assert.False(Entities.Exists(car));
        range.Step(1);
        Assert.Empty(Entities.Query().Present<EntityTrackerComponent>().ToArray());
        Assert.Empty(range.Host.LogLines.Errors);
    }

    [Fact]
    public void A_wreck_turns_black_and_fades_away_with_its_fire_and_smoke_while_the_next_car_keeps_its_paint()
    {
        var (car, other) = (range.Park(place), range.Park(place + new Vector3(40, 0, 0)));
        range.Step(0.5f);
        MeshInstance Body(Entity of) => Entities.Read<MeshInstance>(Entities.Read<CarRelatedHullComponent>(of).HullEntity);
        var paint = Body(other);
        for (var hit = 0; hit < 20; hit++)
        {
            range.Shoot(muzzle, Vector3.UnitX);
            range.Step(0.1f);
        }
        // The last bullets are still in the air after the loop. They must land before the time of
        // the explosion can be read.
        range.Step(0.5f);
        var exploded = Entities.Read<CarStartExplodeComponent>(car).EnableTimeStamp;
        // Times are counted from the explosion, so the step covers just what is left until then.
        void StepTo(float seconds) => range.Step(exploded + seconds - (float)range.World.Time.ElapsedTime);
        // Gives the strongest opacity among the particles of effects that follow an entity, or 0
        // when there are none, so effects that are already gone count as faded.
        float Smoke() => range.Host.FindAll<VFXBehaviour>().Where(effect => effect.EntityToTrack != Entity.Null)
            .SelectMany(effect => effect.Object.GetInChildren<Particles>()).Select(particles => particles.Opacity).DefaultIfEmpty().Max();

        StepTo(5);
        // Both cars come from the same template, so the other car's paint serves as the pattern
        // for this one.
        Assert.Equal(paint with { Material = WreckedHull.Burnt, Tint = null, Value = 1 }, Body(car));
        Assert.Equal(1, Smoke());
        StepTo(9.8f);
        Assert.InRange(Body(car).Value!.Value, 0.05f, 0.2f);
        Assert.InRange(Smoke(), 0, 0.1f);
        Assert.Equal(paint, Body(other));
    }

    [Fact]
    public void Three_cars_of_a_kind_can_twitch_at_once_and_a_removed_one_frees_its_effect_for_the_next()
    {
        Entity[] cars = [.. Enumerable.Range(0, 4).Select(i => range.Park(place + new Vector3(0, 0, 8 * i)))];
        void ShootAll()
        {
            // A destroyed car keeps its index, so the others are still shot at from their own
            // places.
            for (var i = 0; i < cars.Length; i++)
                if (Entities.Exists(cars[i]))
                    range.Shoot(muzzle + new Vector3(2.5f, 0, 8 * i), Vector3.UnitX);
        }
        ShootAll();
        range.Step(0.16f);
        // All four cars are hit and lose health, but there are only three twitch effects for a
        // kind of car, so one car stays still.
        Assert.Equal(3, cars.Count(IsShaking));
        Assert.All(cars, car => Assert.Equal((19, "Engine steam"), (Entities.Read<HealthComponent>(car).Value, Smoke(car))));

        PoolEntityUtils.DestroyEntity(Entities, cars.First(IsShaking));
        range.Step(0.06f);
        ShootAll();
        range.Step(0.16f);
        // IsShaking reads the car's components, so the destroyed car has to be filtered out first.
        Assert.Equal([true, true, true], cars.Where(Entities.Exists).Select(IsShaking));
    }
}
