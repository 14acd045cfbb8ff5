using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Xunit;

namespace Streethaul.Tests.Sim;

public class PeopleHitByCarsTest
{
    static readonly Vector3 CarSize = new(2, 1.5f, 4.4f);
    static readonly Vector3 Place = new(22, 0, 33);

    [Theory]
    [InlineData(0, 10, true, true)]   // run over
    [InlineData(0, 10, false, false)] // thrown aside, and gets up again
    [InlineData(1.2f, 10, true, false)] // only brushed
    [InlineData(3, 10, true, false)]
    public void Whoever_a_car_runs_over_is_hurt(float besideCar, float speed, bool isDeadly, bool dies)
    {
        using var world = new PeopleWorld(isCrowd: false);
        world.Add(new RagdollConfigReference { Config = new RagdollConfig { TemporalRagdoll = !isDeadly } });
        world.Create<CalculateCollisionSystem, SimulationGroup>();
        world.Create<ReactionCollisionSystem, SimulationGroup>();
        world.Create<HealthNoRagdollSystem, MainThreadEventPlaybackGroup>();
        var person = world.AddPerson(Place + new Vector3(besideCar, 0, 0), Place + new Vector3(besideCar, 0, 50));
        world.AddVehicle(Place, Vector3.UnitZ, CarSize, new Vector3(0, 0, speed));
        world.Step(3 * PeopleWorld.FrameTime);

        var health = world.Entities.Read<HealthComponent>(person);
        Assert.Equal(dies, !health.IsAlive);
        Assert.Equal(dies, world.Entities.IsEnabled<PooledEventTag>(person));
        Assert.Equal(besideCar == 0, health.Value < health.MaxValue);

        // Whoever lies under the car already isn't hurt by it again and again.
        world.Step(PeopleWorld.FrameTime);
        world.Entities.Write<HealthComponent>(person).TemporalRagdoll = true;
        int left = world.Entities.Read<HealthComponent>(person).Value;
        world.Step(3 * PeopleWorld.FrameTime);
        Assert.Equal(left, world.Entities.Read<HealthComponent>(person).Value);
    }
}
