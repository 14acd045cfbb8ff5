/*
 * Steps a simulated street with eight parking places and checks how cars drive into and out of
 * them. Both tests build the street with StartStreet, advance the host frame by frame and read
 * each car's pose and idle state after every step. The first collects the poses of a drive until
 * the car parks, then checks them all at once. The second compares a leaving car with the pose it
 * last had while parked.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A street with a row of parking places beside it.</summary>
public class ParkingPlacesTest
{
    /// <summary>
    /// Cars used to cut the corner, and scraped along the rear of the car in the place before theirs. Or they swung out beyond their place,
    /// and touched the car in the next one.
    /// </summary>
    [Theory]
    [InlineData(50, 1)]
    [InlineData(50, 2)]
    [InlineData(50, 3)]
    [InlineData(50, 27)]
    [InlineData(10, 1)]
    [InlineData(10, 2)]
    [InlineData(10, 3)]
    [InlineData(10, 8)]
    [InlineData(10, 10)]
    [InlineData(10, 11)]
    public void Cars_turn_into_their_places_without_touching_those_beside_them(int framesPerSecond, int seed)
    {
        const int seconds = 80, longest = 300;
        const float betweenPlaces = 3, mirrors = 0.14f; // metres
        var usualCar = new Vector3(0.9f, 0.75f, 2.25f);
        var host = StartStreet(seed);
        var entities = host.EntityWorld!.Entities;
        var cars = entities.Query().All<TrafficTag, TrafficNodeLinkedComponent, TrafficStateComponent>();
        // Poses of each car since it was last parked, or since it was first seen. Removing the
        // entry on parking makes a car that stays parked count only once.
        Dictionary<Entity, List<LocalTransform>> arrivals = [];
        var parked = 0;
        // && binds tighter than ||, so the loop runs for 80 s in any case, and goes on up to 300 s
        // while fewer than 4 cars have parked. At 50 frames a second that is 4000 to 15000 frames.
        for (var frame = 0; frame < seconds * framesPerSecond || parked < 4 && frame < longest * framesPerSecond; frame++)
        {
            host.Step(1f / framesPerSecond);
            foreach (var car in cars.ToArray())
            {
                var pose = entities.Read<LocalTransform>(car);
                if (!entities.Read<TrafficStateComponent>(car).HasIdleState(TrafficIdleState.Parking))
                {
                    if (!arrivals.TryGetValue(car, out var poses))
                        arrivals[car] = poses = [];
                    poses.Add(pose);
                }
                else if (arrivals.Remove(car, out var poses))
                {
                    parked++;
                    var body = entities.Read<BoundsComponent>(car).Extents - Vector3.UnitX * mirrors;
                    foreach (var offset in new[] { -betweenPlaces, betweenPlaces })
                    {
                        // The neighbour is imagined: a car of usual size in the pose of the parked
                        // one, moved 3 m along X. So both sides are checked even where no car
                        // stands.
                        var neighbour = Ground(pose with { Position = pose.Position + Vector3.UnitX * offset }, usualCar);
                        Assert.DoesNotContain(poses, one => ObstacleLayoutHelper.Intersects(Ground(one, body), neighbour, fullCalc: true));
                    }
                }
            }
        }
        // Without the lower limit the test would pass when no car had arrived and nothing was
        // compared.
        Assert.InRange(parked, 4, 16);

        static ObstacleLayout Ground(in LocalTransform car, Vector3 extents) =>
            new(car.Position.Flat(), car.Rotation, extents, calcLimits: true);
    }

    /// <summary>Cars used to turn as soon as they set off, so that their front touched the car in the next place.</summary>
    [Fact]
    public void Cars_back_out_of_their_places_before_they_turn()
    {
        const int seconds = 80, framesPerSecond = 50;
        const float besideNeighbour = 3; // metres from the middle of the place
        var host = StartStreet();
        var entities = host.EntityWorld!.Entities;
        var cars = entities.Query().All<TrafficTag, TrafficStateComponent, LocalTransform>();
        Dictionary<Entity, LocalTransform> places = [];
        // Overwritten in each frame while the car is less than 3 m from its place, so it ends with
        // the angle at the last such frame. Cars not yet seen parked are left out.
        Dictionary<Entity, float> turns = [];
        for (var frame = 0; frame < seconds * framesPerSecond; frame++)
        {
            host.Step(1f / framesPerSecond);
            foreach (var car in cars.ToArray())
            {
                var pose = entities.Read<LocalTransform>(car);
                if (entities.Read<TrafficStateComponent>(car).HasIdleState(TrafficIdleState.Parking))
                    places[car] = pose;
                else if (places.TryGetValue(car, out var place) && Vector3.Distance(place.Position, pose.Position) < besideNeighbour)
                    turns[car] = Rotations.Angle(place.Rotation, pose.Rotation);
            }
        }
        Assert.InRange(turns.Count, 2, 16);
        Assert.All(turns.Values, static degrees => Assert.InRange(degrees, 0, 11));
    }

    static Host StartStreet(int seed = 3)
    {
        var host = new Host { Random = new Random(seed), IsRepeatable = true };
        host.Load("parking", static scene =>
        {
            var town = new Town(scene);
            town.Parking(0, 0, yaw: 90, places: 8);
            town.Finish();
            TownCity.Add(town, TownScene.AddCamera(scene), new CityReach(Visible: 350, Farthest: 500, Cars: 16, CarsAtOnce: 16));
        });
        return host;
    }
}
