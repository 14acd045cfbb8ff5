using System.Numerics;
using Streethaul.Bench;
using Streethaul.Entities;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The rules of ./bench watch, in a real town instead of made-up moments.</summary>
public class WatchedTownTest
{
    [Fact]
    public void Faults_that_are_planted_in_a_good_town_are_found()
    {
        using var town = new SeamsTown("town", seed: 1);
        var watch = new TownWatch(town, SightRule.ForUntouchedTown());
        Play(20);
        Assert.Empty(town.Faults.Kinds);

        var (people, cars) = (town.People, town.Cars);
        Lift(people[0], 10);
        Lift(people[1], -2);
        foreach (var car in cars.Skip(5))
            PoolEntityUtils.DestroyEntity(town.Entities, car);
        Play(6);
        Assert.Contains("a person floats in the air or is sunk into the ground", town.Faults.Kinds);
        Assert.Contains("a car vanishes in view", town.Faults.Kinds);

        void Play(float seconds)
        {
            for (var end = town.Seconds + seconds; town.Seconds < end;)
            {
                town.Step();
                watch.Update();
            }
        }

        void Lift(Entity who, float height) => town.Entities.Write<LocalTransform>(who).Position += new Vector3(0, height, 0);
    }
}
