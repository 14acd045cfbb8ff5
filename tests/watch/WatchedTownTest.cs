/*
 * Runs the rules on simulated towns, to show that they work outside of made-up scenes. A TownWatch
 * has to be updated after each step of its town, and its findings end up in town.Faults. One test
 * spoils a town that was faultless before, one makes all drivers calm, and one checks which
 * vehicle the wagons of a train are assigned to.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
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
        // The town must be without faults first, so that those found later come from what is
        // planted.
        Play(20);
        Assert.Empty(town.Faults.Kinds);

        var (people, cars) = (town.People, town.Cars);
        Lift(people[0], 10);
        Lift(people[1], -2);
        // Five cars stay, and the others disappear wherever they are.
        foreach (var car in cars.Skip(5))
            PoolEntityUtils.DestroyEntity(town.Entities, car);
        Play(6);
        Assert.True(town.Faults.Includes("a person floats in the air or is sunk into the ground", people[0]));
        Assert.True(town.Faults.Includes("a person floats in the air or is sunk into the ground", people[1]));
        Assert.Contains("a car vanishes in view", town.Faults.Kinds);
        Assert.Contains("entities get more and more", FaultsOfNumbers(leak: 680));
        // The 680 entities of the call before still exist, but they are there from the first count
        // on. Only growth during the count matters.
        Assert.Empty(FaultsOfNumbers(leak: 0));

        void Play(float seconds)
        {
            // The end is relative to the town's clock, so a second call goes on where the first
            // one stopped.
            for (var end = town.Seconds + seconds; town.Seconds < end;)
            {
                town.Step();
                watch.Update();
            }
        }

        // Sixteen minutes, in the middle of which entities are created that nobody needs.
        IReadOnlyCollection<string> FaultsOfNumbers(int leak)
        {
            // A collection of its own keeps these faults apart from town.Faults.
            var faults = new Faults(() => town.Seconds, static (_, detail) => detail, static (_, _) => false);
            var numbers = new NumbersStay();
            // Only this time moves on. The town isn't stepped, so its numbers change through the
            // leak alone.
            for (double time = 0; time < 960; time += NumbersStay.SecondsBetween)
            {
                // The steps must hit 480 exactly, or nothing is created.
                if (time == 480)
                    for (var i = 0; i < leak; i++)
                        town.Entities.Create();
                numbers.Add(time, TownNumbers.Of(town), faults);
            }
            numbers.End(faults);
            return faults.Kinds;
        }

        // Changes the position in place, once. The town goes on from there.
        void Lift(Entity who, float height) => town.Entities.Write<LocalTransform>(who).Position += new Vector3(0, height, 0);
    }

    /// <summary>
    /// Calm drivers stay below every limit. The roundabout has the lowest one, and some went round it at a jogger's pace.
    /// </summary>
    [Fact]
    public void No_car_crawls_even_if_all_drivers_are_as_calm_as_can_be()
    {
        using var town = new SeamsTown("town", seed: 1);
        var watch = new TownWatch(town, [new CarsKeepPace()]);
        var calmest = TrafficValues.Drivers.Behaviors.Min(driver => driver.SpeedingRate.X);
        while (town.Seconds < 120)
        {
            // Written again before each step, so that cars which have joined since the last one
            // are calm too.
            foreach (var car in town.Cars)
                town.Entities.Write<TrafficBehaviorComponent>(car).SpeedingRate = calmest;
            town.Step();
            watch.Update();
        }
        Assert.DoesNotContain("a car crawls along a free street", town.Faults.Kinds);
    }

    /// <summary>Otherwise, each wagon would be a bus that doesn't wait for the people at its stop.</summary>
    [Fact]
    public void The_wagons_of_a_train_belong_to_it()
    {
        using var town = new SeamsTown("transit", seed: 1);
        var wagons = town.Entities.Query().All<TrafficWagonComponent>();
        // Gives up after 60 seconds, so a town without trains can't hang the test.
        while (wagons.Count == 0 && town.Seconds < 60)
            town.Step();
        var sight = new TownSight(town);
        sight.Update();
        // Assert.All passes for an empty collection, so this must be checked separately.
        Assert.NotEqual(0, wagons.Count);
        Assert.All(wagons.ToArray(), wagon => Assert.Equal(
            town.Entities.Read<TrafficWagonComponent>(wagon).OwnerEntity,
            sight.All.Find(one => one.Who == wagon).Vehicle));
    }
}
