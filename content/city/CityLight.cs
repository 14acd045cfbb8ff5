using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Sun, moon, sky, haze, weather and rain of a drive.</summary>
public static class CityLight
{
    static readonly WeatherRenderingData weather = new()
    {
        Name = "City",
        weatherParameters =
        [
            new() { weatherType = WeatherType.Clear, chance = 0.45f },
            new()
            {
                weatherType = WeatherType.Rain, chance = 0.15f, weatherStrength = 0.8f, cloudiness = 1,
                dayLightColor = new(0.78f, 0.83f, 0.88f), nightLightColor = new(0.30f, 0.36f, 0.45f),
                sunriseColor = new(0.80f, 0.66f, 0.57f), sunsetColor = new(0.80f, 0.66f, 0.57f),
                dayLightIntensityMultiplier = 0.4f, nightLightIntensityMultiplier = 0.85f, reflectionProbeMultiplier = 1.1f,
            },
        ],
    };

    /// <summary>Follows the clock, unless there is a <see cref="FixedHour"/>, and changes the weather by itself. It rains where the eye is, but for the shelter round it.</summary>
    public static DayTimeCycleController Add(Scene scene, Transform eye, Bounds shelter = default)
    {
        var light = scene.Create("Light");
        var sun = scene.Create("Sun", scene.Create("SunPivot", light));
        sun.Transform.LocalRotation = Rotations.Yaw(38);
        var source = sun.Add<Sun>(s => s.HazeStart = 40);
        var cycle = light.Add<DayTimeCycleController>(c =>
        {
            (c.lightSource, c.lightRotationPivot) = (source, sun.Transform.Parent!);
            (c.clearSky, c.clearHorizon) = (Color.Hex("4a90dc"), Color.Hex("cfe0ec"));
            c.weather_ApplyTime = Shower.CloudTime;
            (c.dayLightEnableGap, c.dayLightIntensityValueGap, c.dayLightIntensityGap) = (new(0.25f, 0.75f), new(0.25f, 0.40f), new(0.85f, 1));
            (c.nightLightEnableGap, c.nightLightIntensityBounceValueGap, c.nightLightIntensityGap) = (new(0, 0.5f), new(0.5f, 0.2f), new(0.9f, 0.6f));
            (c.sunriseEnableGap, c.sunriseValueGap) = (new(0.21f, 0.30f), new(0.21f, 0.25f));
            (c.sunsetEnableGap, c.sunsetValueGap) = (new(0.69f, 0.75f), new(0.69f, 0.75f));
            (c.reflectionProbeIntensityBounceValueGap, c.reflectionProbeIntensityGap) = (new(0.2f, 0.7f), new(0.64f, 1));
        });
        if (FixedHour.Of(scene.Host).Value is { } hour) FixedHour.Set(cycle, hour);
        light.Add<HazeAtEdge>(h => h.Sun = source);
        light.Add<WeatherController>(w => (w._parameters, w.useRandomWeather) = (weather, true));
        AddRain(light, eye, shelter);
        return cycle;
    }

    /// <summary>For a place that is always drawn whole, so that nothing has to hide in the haze.</summary>
    public static void ClearAir(DayTimeCycleController light)
    {
        var haze = light.Get<HazeAtEdge>()!;
        haze.Enabled = false;
        (haze.Sun.HazeStart, haze.Sun.HazeEnd) = (110, 750); // metres
    }

    static void AddRain(SceneObject light, Transform eye, Bounds shelter)
    {
        var above = new Vector3(0, 10, 12);
        var sky = light.Scene.Create("Rain", light);
        sky.Add<RainCloud>(c => (c.Eye, c.Above) = (eye, above));
        var drops = sky.Add<Particles>(p =>
        {
            if (shelter != default) p.Shelter = new(shelter.Center - above, shelter.Size);
            (p.Rate, p.StartColor, p.Lifetime, p.Box) = (1500, new(0.75f, 0.82f, 0.90f, 0.6f), 0.9f, new(36, 6, 44));
            (p.Velocity, p.VelocitySpread, p.Size, p.EndSize, p.Streak) = (new(0, -17, 0), new(0.6f, 2, 0.6f), 0.02f, 0.02f, 0.035f);
        });
        var rain = sky.Add<RainController>(r =>
        {
            (r.rainParticle, r.rainMaterial) = (drops, WetWindscreen.MaterialOf(light.Scene.Host));
            (r.gradual, r.gradualStrengthTime, r.gradualSpeedTime) = (true, Shower.GrowTime, 1.5f);
        });
        light.Add<TruckSpeedChangedFast>(p => (p.binaryResponse, p.onTruckSpeedChangedValuePeriod) = (false, rain.SetSpeedValue));
        var patter = sky.Add<AudioSource>(s => (s.Clip, s.Loops, s.SpatialBlend) = (Sounds.Rain, true, 0));
        var shower = sky.Add<Shower>(s => (s.Rain, s.Patter) = (rain, patter));
        light.Add<OnWeatherChange>(w =>
        {
            w.type = WeatherType.Rain;
            w.onWeatherTypeMatch_Strength = shower.Begin;
            w.onWeatherTypeMismatch = shower.End;
        });
    }
}

/// <summary>Ends the view where the city does, which a better picture builds further out.</summary>
public sealed class HazeAtEdge : SceneComponent
{
    public Sun Sun = null!;

    protected override void EachFrame() =>
        Sun.HazeEnd = CityRecords.Tiles.BuildingDistance
            + GameQualityOperations.GetTileDistanceWithQualityMultiplier(FeatureProximityVisualizationManager.ReferenceAhead);
}

/// <summary>Keeps the rain over somebody who may not be there yet.</summary>
public sealed class RainCloud : SceneComponent
{
    public Transform Eye = null!;
    public Vector3 Above;

    protected override void EachFrame() => Transform.Place(Eye.ToWorld(Above), Eye.Rotation);
}
