/*
 * Runs whole sample scenes with unusual combinations of physics, traffic, baking and bullets. Each
 * test makes its own host with a fixed random seed, changes the scene's settings in that host's
 * records, loads the scene and steps it. The settings must be changed before the load so that the
 * scene starts with them.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Settings that no scene uses by default.</summary>
public sealed class RareSettingsTest
{
    [Theory]
    [InlineData("on-foot", PhysicsSimulationType.EntityPhysics, EntityBakingType.EditorSubscene)]
    [InlineData("free-camera", PhysicsSimulationType.None, EntityBakingType.Runtime)]
    public void The_city_also_runs_with_rare_settings(string scene, PhysicsSimulationType physics, EntityBakingType cars)
    {
        using var host = new Host { Random = new Random(5), IsRepeatable = true };
        var settings = GameplayRecords.Of(host)[scene].Settings;
        settings.SimulationType = physics;
        settings.TrafficBakingType = cars;
        host.Load(scene, SampleScenes.All[scene]);
        // 500 steps of 0.02 make 10 of simulated time, enough for errors that come after the start
        // to reach the log.
        for (var i = 0; i < 500; i++)
            host.Step(0.02f);
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>He used to be unable to take a step without physics, and to drive his van without traffic.</summary>
    [Theory]
    [InlineData("yard", PhysicsSimulationType.None, true)]
    [InlineData("own-controller", PhysicsSimulationType.None, true)]
    [InlineData("own-controller", PhysicsSimulationType.EntityPhysics, false)]
    public void The_player_can_move_whatever_the_menu_leaves_out(string scene, PhysicsSimulationType physics, bool hasTraffic)
    {
        using var host = new Host { Random = new Random(5), IsRepeatable = true };
        var settings = GameplayRecords.Of(host)[scene].Settings;
        settings.SimulationType = physics;
        settings.HasTraffic = hasTraffic;
        host.Load(scene, SampleScenes.All[scene]);
        // The scene gets time to start, since the tracker's actor is read right after this and
        // must not be null.
        host.StepFor(3);
        var player = host.FindAll<PlayerActorTracker>().Single().Actor!;
        var start = player.Transform.Position;
        host.Input.Post(InputEvent.KeyDown(Key.W));
        host.StepFor(1.5f);
        // The key stays down for the whole 1.5, so a player who can walk or drive gets further
        // than 2. One who only settles on the ground does not.
        Assert.True(Vector3.Distance(start, player.Transform.Position) > 2);
    }

    /// <summary>
    /// Bullets that hit by rays fly through people who have no body. So the menu offers them only for a town without people, but they used
    /// to stay chosen when the people came back.
    /// </summary>
    [Fact]
    public void Bullets_hit_passers_by_whatever_was_chosen_while_there_were_none()
    {
        using var host = new Host { Random = new Random(5), IsRepeatable = true };
        // This sets the choice directly in a scene that has people, which is the state the menu
        // would leave behind.
        GameplayRecords.Of(host)["on-foot"].Settings.bulletCollisionType = BulletCollisionType.Raycast;
        host.Load("on-foot", SampleScenes.All["on-foot"]);
        host.StepFor(3);
        var entities = host.EntityWorld!.Entities;
        var people = entities.Query().All<StateComponent, LocalTransform, AliveTag>().ToArray();
        Assert.NotEmpty(people);
        // The health of the first person is the measure for all of them below, which relies on
        // everyone starting with the same health.
        var health = entities.Read<HealthComponent>(people[0]).Value;
        var gun = host.FindAll<BulletEntityFactory>().Single();
        var player = host.FindAll<PlayerActorTracker>().Single().Actor!;
        // Each bullet starts 1 before the person along x and 1 above his position, and flies along
        // x towards him.
        foreach (var person in people)
            gun.SpawnBullet(
                player,
                Vector3.UnitX,
                entities.Read<LocalTransform>(person).Position + new Vector3(-1, 1, 0),
                (int)BulletType.Default,
                damageMultiplier: 1);
        host.StepFor(0.3f);
        var hurt = people.Count(person => entities.Read<HealthComponent>(person).Value < health);
        // People may move before the bullet arrives, so half of them is enough: of 9 people, 9 / 2
        // = 4 must be hurt.
        Assert.InRange(hurt, people.Length / 2, people.Length);
    }
}
