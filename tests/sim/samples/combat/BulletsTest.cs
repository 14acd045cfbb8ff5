/*
 * Checks which bullets hit a parked car, how they fly and when they vanish. Each case builds its
 * own ShootingRange, parks a car at x = 20, fires along +X from x = 10 and reads the car's health
 * and the bullet entity. The flight test runs the same five shots for each BulletCollisionType, so
 * the ways of finding hits have to agree.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public class BulletsTest
{
    public static TheoryData<BulletCollisionType, FactionType?, float, float, bool> Shots
    {
        get
        {
            var shots = new TheoryData<BulletCollisionType, FactionType?, float, float, bool>();
            foreach (var hits in Enum.GetValues<BulletCollisionType>())
            {
                // Without a side the shooter is nobody's friend, so the car counts as an enemy.
                shots.Add(hits, null, 0, 0.8f, true);
                shots.Add(hits, FactionType.Player, 0, 0.8f, true);
                shots.Add(hits, FactionType.City, 0, 0.8f, false); // the car's own side
                shots.Add(hits, FactionType.Player, 3.5f, 0.8f, false); // past its bumper
                shots.Add(hits, FactionType.Player, 0, 3.2f, false); // over its roof
            }
            return shots;
        }
    }

    [Theory]
    [MemberData(nameof(Shots))]
    public void A_bullet_flies_level_until_it_hits_an_enemy_or_its_time_is_up(
        BulletCollisionType hits,
        FactionType? side,
        float aside,
        float height,
        bool isHit)
    {
        using var range = new ShootingRange(hits);
        var entities = range.Entities;
        var car = range.Park(new(20, 0, 30));
        if (side is { } own)
            range.TakeSide(own);
        range.Step(0.1f);
        // The direction points steeply upwards, yet the bullet has to stay at its height: after
        // 0.3 seconds it is expected 6 further along x, which makes a speed of 20.
        range.Shoot(new(10, height, 30 + aside), new(1, 5, 0));
        range.Step(0.3f);
        var bullet = entities.Query().All<BulletComponent>().Single();
        Assert.True(Vector3.Distance(new(16, height, 30 + aside), entities.Read<LocalTransform>(bullet).Position) < 0.5f);
        // By now the bullet has flown about 14, to x = 24, so it has either hit the car at x = 20
        // or passed it.
        range.Step(0.4f);
        Assert.Equal((isHit ? 19 : 20, !isHit), (entities.Read<HealthComponent>(car).Value, entities.Exists(bullet)));
        range.Step(1.4f);
        Assert.False(entities.Exists(bullet));
        Assert.Empty(range.Host.LogLines.Errors);
    }

    [Theory]
    [InlineData(180, 1.4f)]
    [InlineData(90, 0.9f)]
    [InlineData(-90, 0.9f)]
    public void Bullets_hit_a_car_that_has_overturned(float roll, float height)
    {
        using var range = new ShootingRange();
        var car = range.Park(new(20, 0, 30));
        // The car's origin is at its underside, so a car on its roof has it at the top, here at
        // 1.4, and its body below. A test that ignored the roll would look for the body above that
        // height and miss the bullet at 0.8.
        range.Entities.Write<LocalTransform>(car) = LocalTransform.At(new(20, height, 30), Rotations.Euler(0, 0, roll));
        range.Step(0.1f);
        range.Shoot(new(10, 0.8f, 30), new(1, 0, 0));
        range.Step(1);
        Assert.Equal(19, range.Entities.Read<HealthComponent>(car).Value);
    }
}
