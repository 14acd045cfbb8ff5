using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public class StreetTrafficTest
{
    /// <summary>The truck stands in its lane all the time, so the cars behind it have to wait.</summary>
    [Fact]
    public void Cars_drive_for_minutes_without_touching_each_other_the_truck_or_pedestrians()
    {
        using var host = new Host();
        host.Load("Street", StreetScene.Fill);
        var drivers = host.FindAll<CircuitDriver>().ToArray();
        var distances = new float[drivers.Length];
        for (var time = 0f; time < 100; time += 0.05f)
        {
            var before = Array.ConvertAll(drivers, d => d.Travelled);
            host.Step(0.05f);
            for (var i = 0; i < drivers.Length; i++)
            {
                var driver = drivers[i];
                distances[i] += (driver.Travelled - before[i] + driver.Circuit.Length) % driver.Circuit.Length;
                foreach (var (place, what) in Corners(driver))
                {
                    Assert.False(driver.Users.HasVehicleAt(place, 0, except: driver.Car),
                        $"{what} of {driver.Object.Name} hits a vehicle at {place} after {time:0} s");
                    Assert.False(
                        driver.Users.HasPersonAt(place, 0.3f),
                        $"{what} of {driver.Object.Name} hits a pedestrian at {place} after {time:0} s");
                }
            }
        }
        Assert.True(
            distances.Count(metres => metres > 200) > drivers.Length / 2,
            $"Too few cars have moved on: {string.Join(' ', distances.Select(metres => (int)metres))}");
    }

    static IEnumerable<(Vector3, string)> Corners(CircuitDriver driver)
    {
        var (min, max) = (driver.Car.Room.Min, driver.Car.Room.Max);
        foreach (var (x, z, what) in new[] { (min.X, max.Z, "front"), (0, max.Z, "front"), (max.X, max.Z, "front"),
            (min.X, min.Z, "rear"), (max.X, min.Z, "rear") })
            yield return (driver.Transform.ToWorld(new Vector3(x, 0, z)), what);
    }

    [Fact]
    public void The_street_stands_still_while_its_menu_is_open()
    {
        using var host = new Host();
        host.Load("Street", StreetScene.Fill);
        host.StepFor(2, 0.05f);
        host.Hit(Key.Escape);
        var distances = Distances();
        host.StepFor(1, 0.05f);
        Assert.Equal(distances, Distances());
        Assert.True(host.FindAll<FreeDriveScreens>().Single().menu is { Alpha: 1, Interactable: true });

        host.Hit(Key.Escape);
        host.StepFor(1, 0.05f);
        Assert.NotEqual(distances, Distances());

        float[] Distances() => [.. host.FindAll<CircuitDriver>().Select(driver => driver.Travelled)];
    }
}
