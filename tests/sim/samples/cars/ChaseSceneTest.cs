using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class ChaseSceneTest
{
    [Fact]
    public void The_first_shot_brings_three_police_cars_that_reach_a_standing_player_and_shoot_at_him()
    {
        using var host = new Host { Random = new Random(3), IsRepeatable = true };
        host.Load("chase", static scene => GameplayScene.Fill(scene, "chase"));
        host.StepFor(4);
        EmptyStreets(host.EntityWorld!.Entities);
        var chase = host.FindAll<ChaserController>().Single();
        var player = host.FindAll<PlayerActorTracker>().Single().Actor!;
        Assert.False(chase.IsChasing);

        host.Input.Post(InputEvent.PointerMoved(new(700, 500), default));
        host.Input.Post(InputEvent.PointerDown(new(700, 500)));
        host.StepFor(0.5f);
        host.Input.Post(InputEvent.PointerUp(new(700, 500)));
        host.StepFor(4.5f);
        Assert.Equal(3, chase.CurrentChasingCars.Count);
        Assert.Equal([0, 1, 2], chase.CurrentChasingCars.Select(static car => car.ChaseIndex).Order());

        var health = player.Get<NpcHealthBehaviour>()!;
        health.maxHp = 1000; // the cars leave when he is dead
        health.Initialize(health.maxHp);
        host.StepFor(35);
        Assert.Contains(chase.CurrentChasingCars, static car => car.DistanceToTarget < 10);
        Assert.True(health.CurrentHealth < health.maxHp, "No shot hits the player.");

        // Otherwise nobody would drive round a police car that stands in the street.
        var ground = new FreeGround(host.EntityWorld!.Entities);
        Assert.All(chase.CurrentChasingCars, car => Assert.False(
            ground.HasRoomFor(Entity.Null, car.Transform.Position, car.Transform.Rotation, new(0.8f, 0.7f, 2)),
            "Other drivers take the place of a police car for free ground."));
    }

    /// <summary>The cars used to stay where the player had died, and the traffic waited behind them for good.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(13)] // one of them used to drive to and fro before a corner inside its turning circle
    public void Police_cars_drive_out_of_sight_of_a_dead_player_and_come_again_for_the_next_one(int seed)
    {
        using var host = new Host { Random = new Random(seed), IsRepeatable = true };
        host.Load("chase", static scene => GameplayScene.Fill(scene, "chase"));
        host.StepFor(4);
        var chase = host.FindAll<ChaserController>().Single();
        chase.StartChase();
        for (var i = 0; i < 2000 && !chase.CurrentChasingCars.Any(static car => car.DistanceToTarget is > 0 and < 10); i++)
            host.Step(0.02f);
        host.FindAll<PlayerActorTracker>().Single().Actor!.Get<IHealth>()!.TakeDamage(1000, Vector3.Zero, Vector3.Zero);
        Assert.Contains(chase.CurrentChasingCars, IsSeen);
        // One that is wedged in between a lamp and a parked car needs a minute and a half to turn round.
        for (var i = 0; i < 6000 && chase.CurrentChasingCars.Count > 0; i++)
        {
            var seen = chase.CurrentChasingCars.Where(IsSeen).ToArray();
            host.Step(0.02f);
            Assert.Empty(seen.Except(chase.CurrentChasingCars));
        }
        host.StepFor(5);
        Assert.Empty(chase.CurrentChasingCars);

        host.FindAll<PlayerCitySpawnController>().Single().Spawn(shouldDelay: false);
        host.StepFor(5);
        Assert.Equal(3, chase.CurrentChasingCars.Count);

        static bool IsSeen(ChasingCarBehaviour car) => Camera.Main!.InViewOfCamera(car.Transform.Position);
    }

    /// <summary>
    /// He used to begin with the health that he had when he last changed his weapon. If he had hidden the panels, he couldn't even go on.
    /// </summary>
    [Fact]
    public void A_player_who_tries_once_more_begins_with_all_his_health_and_his_first_weapon()
    {
        using var host = new Host { Random = new Random(3), IsRepeatable = true };
        SampleScenes.Define(host);
        GameplayRecords.Of(host)["chase"].Settings.hideUI = true;
        host.Load("chase");
        host.StepFor(3);
        var tracker = host.FindAll<PlayerActorTracker>().Single();
        var player = tracker.Actor!.Get<NpcBehaviourBase>()!;
        var (health, weapon) = (player.CurrentHealth, player.WeaponHolder.CurrentWeapon!.WeaponType);
        player.SetHealth(3);
        host.Hit(Key.Digit3);
        Assert.NotEqual(weapon, player.WeaponHolder.CurrentWeapon!.WeaponType);
        host.FindAll<ChaserController>().Single().StartChase();
        host.StepFor(0.5f);
        player.Get<IHealth>()!.TakeDamage(3, Vector3.Zero, Vector3.Zero);
        host.StepFor(0.5f);
        host.FindAll<Button>().Single(static button => button.Object.Name == "Again").Press();
        host.StepUntil(() => tracker.IsDestroyed && host.FindAll<PlayerActorTracker>().SingleOrDefault()?.Actor is not null);
        var next = host.FindAll<PlayerActorTracker>().Single().Actor!.Get<NpcBehaviourBase>()!;
        Assert.Equal((health, weapon), (next.CurrentHealth, next.WeaponHolder.CurrentWeapon!.WeaponType));
    }

    [Fact]
    public void A_player_can_aim_at_a_passer_by_with_a_stick_and_shoot_him_down()
    {
        using var host = new Host { Random = new Random(3), IsRepeatable = true };
        host.Input.Post(InputEvent.GamepadAdded(1));
        host.Step(0.02f);
        host.Load("chase", static scene => GameplayScene.Fill(scene, "chase"));
        host.StepFor(3);
        var player = host.FindAll<PlayerActorTracker>().Single().Actor!;
        var entities = host.EntityWorld!.Entities;
        var crossHairs = entities.Query().All<CrossHairComponent>();
        // Others could draw the crosshair or stand in the line of fire.
        var passerBy = entities.Query().All<StateComponent, LocalTransform, AliveTag>().ToArray()[0];
        EmptyStreets(entities, passerBy);

        host.Input.Post(InputEvent.ButtonDown(1, GamepadButton.RightShoulder));
        for (var i = 0; i < 100 && entities.IsEnabled<AliveTag>(passerBy); i++)
        {
            // He would run away from the first shot, and perhaps into a house.
            entities.Write<LocalTransform>(passerBy).Position = player.Transform.Position + new Vector3(6, 0, 0);
            var direction = OffsetTo(passerBy).Normalized();
            host.Input.Post(InputEvent.Axis(1, GamepadAxis.RightX, direction.X));
            host.Input.Post(InputEvent.Axis(1, GamepadAxis.RightY, direction.Y));
            host.Step(0.05f);
            if (i == 2)
                Assert.InRange(Vector2.Distance(OffsetTo(crossHairs.Single()), OffsetTo(passerBy)), 0, 0.3f);
        }
        Assert.False(entities.IsEnabled<AliveTag>(passerBy));
        host.StepFor(0.2f);
        Assert.NotNull(host.FindAll<PedestrianRagdollSpawner>().Single().GetRagdoll(passerBy));

        Vector2 OffsetTo(Entity person) => (entities.Read<LocalTransform>(person).Position - player.Transform.Position).To2DSpace();
    }

    /// <summary>Removes all cars and people, so that none stands between the player and the police.</summary>
    static void EmptyStreets(EntityManager entities, Entity remaining = default)
    {
        var people = entities.Query().All<StateComponent, LocalTransform, AliveTag>().ToArray();
        foreach (var other in people.Concat(entities.Query().All<TrafficTag>().Off<PooledEventTag>().ToArray()))
            if (other != remaining)
                PoolEntityUtils.DestroyEntity(entities, other);
    }
}
