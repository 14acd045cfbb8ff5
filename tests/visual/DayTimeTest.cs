/*
 * Checks how a clock time becomes the fractions that drive the sun, and how rendering options
 * switch the weather and the course of the day. The second test uses an otherwise empty scene and
 * reads the controllers' Enabled flags after each Initialize.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class DayTimeTest
{
    /// <summary>Hour, minute, fraction of the day, closeness to noon, and the sun's position on its course across the sky.</summary>
    [Theory]
    [InlineData(15, 30, 0.6458f, 0.7083f, 0.7917f)]
    [InlineData(0, 0, 0, 0, 0.5f)]
    [InlineData(12, 0, 0.5f, 1, 0.5f)]
    [InlineData(6, 0, 0.25f, 0.5f, 0)]
    [InlineData(17, 59, 0.7493f, 0.5014f, 0.9986f)]
    public void The_clock_sets_the_position_of_the_sun(int hour, int minute, float day, float noon, float course)
    {
        var time = new DayTime(hour, minute);
        Assert.Equal(day, time.timeValue, 1e-3f);
        // Noon gives 1 and midnight 0: for 15:30 it is 1 - 2 * (0.6458 - 0.5) = 0.7083.
        Assert.Equal(noon, time.timeBounceValue, 1e-3f);
        // The course runs from 0 at 6:00 towards 1 at 18:00, then starts again for the night, so
        // noon and midnight both give 0.5.
        Assert.Equal(course, time.timeCycleValueOffset, 1e-3f);
    }

    [Fact]
    public void A_scene_can_switch_off_weather_or_the_course_of_the_day()
    {
        using var host = new Host();
        RenderingManager manager = null!;
        host.Load("Indoors", s => manager = s.Create("Rendering").Add<RenderingManager>(m =>
        {
            m.weatherController = m.Object.Add<WeatherController>();
            m.daytimeController = CityLight.Add(s, m.Transform);
            m.daytimeController.debug = true; // at noon
        }));
        (bool, bool) On() => (manager.weatherController.Enabled, manager.daytimeController.Enabled);
        host.Step(0.02f);
        Assert.Equal((false, false), On());
        manager.Initialize([RenderingOptions.DayTimeCycle, RenderingOptions.ReflectionProbeTracking]);
        Assert.Equal((false, true), On());
        var sun = manager.daytimeController.lightSource;
        manager.daytimeController.UpdateValues();
        Assert.Equal(0, sun.Night);
        // Each call replaces the earlier choice, so the day's course, which is not listed now,
        // goes off.
        manager.Initialize([RenderingOptions.Weather]);
        Assert.Equal((true, false), On());
        // Without the course of the day the lamps are on, as at midnight.
        Assert.Equal((1, 0.64f), (sun.Night, sun.AmbientIntensity));
    }
}
