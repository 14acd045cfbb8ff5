using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class ChaseSceneTest
{
    [Fact]
    public void The_first_shot_brings_three_police_cars_that_reach_a_player_who_stands_and_shoot_at_him()
    {
        using var host = new Host { Random = new Random(3), IsRepeatable = true };
        host.Load("chase", static scene => GameplayScene.Fill(scene, "chase"));
        host.StepFor(4);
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

        int health = player.Get<IHealth>()!.CurrentHealth;
        host.StepFor(35);
        Assert.Contains(chase.CurrentChasingCars, static car => car.DistanceToTarget < 10);
        Assert.True(player.Get<IHealth>()!.CurrentHealth < health, "Nobody hits him.");
    }
}
