/*
 * Checks the chance of rain and its gradual effect on sunlight and drops. CityLight adds the sky
 * to a SmallTown as a second scene, and the tests find its controllers there. The first test
 * passes its own draws to WeatherCheck, the second calls the controllers directly, and the third
 * lets the weather draw from a seeded generator.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class WeatherTest
{
    [Fact]
    public void Rain_starts_by_chance_dims_the_sun_gradually_and_ends()
    {
        using var town = new SmallTown();
        DayTimeCycleController cycle = null!;
        town.Host.Load("Sky", scene => (cycle = CityLight.Add(scene, town.Truck)).debug = true, additive: true);
        var weather = town.Host.FindAll<WeatherController>().Single();
        var drops = town.Host.FindAll<Particles>().Single();
        var sun = cycle.lightSource;
        (float Light, float Drops) After(float draw, int seconds)
        {
            // The draw stands in for chance. In dry weather 0.3 changes nothing and 0.1 starts
            // rain; during rain 0.9 lets it go on and 0.3 ends it.
            weather.WeatherCheck(draw);
            town.Run(30 * seconds);
            // Drops that are not playing count as 0, whatever rate they still have.
            return (sun.Intensity, drops.IsPlaying ? drops.Rate : 0);
        }

        var clear = After(draw: 0.3f, seconds: 1);
        var beginning = After(draw: 0.1f, seconds: 20);
        var raining = After(draw: 0.9f, seconds: 30);
        Assert.Equal(0, clear.Drops);
        // After 20 seconds the change is still under way, so light and drops lie strictly between
        // dry weather and full rain.
        Assert.InRange(beginning.Light, raining.Light + 0.05f, clear.Light - 0.05f);
        Assert.InRange(beginning.Drops, 1, raining.Drops - 1);

        var again = After(draw: 0.3f, seconds: 46);
        Assert.Equal(clear.Light, again.Light, 0.01f);
        Assert.Equal(0, again.Drops);

        // Forces rain without a draw, and the 0.9 that follows keeps it.
        weather.debugWeatherType = WeatherType.Rain;
        weather.TestWeatherChange();
        Assert.True(After(draw: 0.9f, seconds: 30).Drops > 1);
    }

    [Fact]
    public void Weather_that_changes_at_once_ends_a_change_that_is_still_going_on()
    {
        using var town = new SmallTown();
        DayTimeCycleController cycle = null!;
        town.Host.Load("Sky", scene => (cycle = CityLight.Add(scene, town.Truck)).debug = true, additive: true);
        var rain = town.Host.FindAll<RainController>().Single();
        WeatherParameters dim = new() { dayLightIntensityMultiplier = 0.5f }, clear = new();
        town.Run(1);
        var light = cycle.lightSource.Intensity;
        cycle.OnNewWeather(dim, instant: false);
        rain.SetRainParticle(1);
        town.Run(30);
        // One second into the slow change, the light gets no time for its next one and the rain is
        // set to change at once.
        cycle.weather_ApplyTime = 0;
        cycle.OnNewWeather(clear, instant: false);
        rain.gradual = false;
        rain.SetRainParticle(0);
        // Twenty more seconds would let a surviving slow change show itself. Light and rain must
        // be exactly as before.
        town.Run(600);
        Assert.Equal((light, 0), (cycle.lightSource.Intensity, rain.currentRainStrength));
    }

    [Fact]
    public void The_weather_is_mostly_dry_and_does_not_change_often()
    {
        using var town = new SmallTown();
        // A fixed seed makes the counts below repeatable.
        town.Host.Random = new Random(1);
        town.Host.Load("Sky", scene => CityLight.Add(scene, town.Truck), additive: true);
        var weather = town.Host.FindAll<WeatherController>().Single();
        var wet = 0;
        var changes = 0;
        for (var check = 0; check < 400; check++)
        {
            var before = weather.currentWeatherType;
            weather.AttemptWeatherCheck();
            if (weather.currentWeatherType == WeatherType.Rain)
                wet++;
            if (weather.currentWeatherType != before)
                changes++;
        }
        Assert.InRange(wet, 60, 140);
        // With 100 wet checks out of 400, independent draws would give about 2 * 0.25 * 0.75 * 400
        // = 150 changes, more than is allowed here. The weather therefore has to persist.
        Assert.InRange(changes, 50, 130);
    }
}
