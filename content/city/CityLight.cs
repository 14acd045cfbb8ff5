using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// Creates the light of the map's city or of a town: sun, moon, sky, fog, weather and rain. <see cref="WeatherController"/> chooses the
/// weather, <see cref="DayTimeCycleController"/> sets the <see cref="Sun"/> by weather and time of day, and <see cref="CityFog"/> sets the
/// distance of the fog. In each frame, <see cref="Engine.Light"/> passes the sun's values on to the shaders.
/// </summary>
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

    /// <summary>
    /// Adds the light. It follows the clock, unless there is a <see cref="FixedHour"/>, and the weather changes
    /// at random. Rain falls round the camera, but not inside the shelter.
    /// </summary>
    /// <param name="isStreamed">True for the map's city, whose edge fog has to hide; false for a town.</param>
    public static DayTimeCycleController Add(Scene scene, Transform camera, Bounds shelter = default, bool isStreamed = true)
    {
        var light = scene.Create("Light");
        var sun = scene.Create("Sun", scene.Create("SunPivot", light));
        sun.Transform.LocalRotation = Rotations.Yaw(38);
        var source = sun.Add<Sun>();
        var cycle = light.Add<DayTimeCycleController>(c =>
        {
            c.lightSource = source;
            c.lightRotationPivot = sun.Transform.Parent!;
            c.clearSky = Color.Hex("4a90dc");
            c.clearHorizon = Color.Hex("cfe0ec");
            c.weather_ApplyTime = Shower.CloudTime;
            c.dayLightEnableGap = new(0.25f, 0.75f);
            c.dayLightIntensityValueGap = new(0.25f, 0.40f);
            c.dayLightIntensityGap = new(0.85f, 1);
            c.nightLightEnableGap = new(0, 0.5f);
            c.nightLightIntensityBounceValueGap = new(0.5f, 0.2f);
            c.nightLightIntensityGap = new(0.9f, 0.6f);
            c.sunriseEnableGap = new(0.21f, 0.30f);
            c.sunriseValueGap = new(0.21f, 0.25f);
            c.sunsetEnableGap = new(0.69f, 0.75f);
            c.sunsetValueGap = new(0.69f, 0.75f);
            c.reflectionProbeIntensityBounceValueGap = new(0.2f, 0.7f);
            c.reflectionProbeIntensityGap = new(0.64f, 1);
        });
        if (FixedHour.Of(scene.Host).Value is { } hour)
            FixedHour.Set(cycle, hour);
        CityFog.Add(light, source, isStreamed);
        light.Add<WeatherController>(w =>
        {
            w._parameters = weather;
            w.useRandomWeather = true;
        });
        AddRain(light, camera, shelter);
        return cycle;
    }

    /// <summary>Adds the light of a town. It is always that of eleven o'clock, unless there is a <see cref="FixedHour"/>.</summary>
    public static void AddToTown(Scene scene, Transform camera)
    {
        var light = Add(scene, camera, isStreamed: false);
        if (FixedHour.Of(scene.Host).Value is null)
            FixedHour.Set(light, 11);
    }

    static void AddRain(SceneObject light, Transform camera, Bounds shelter)
    {
        var above = new Vector3(0, 10, 12);
        var sky = light.Scene.Create("Rain", light);
        sky.Add<RainCloud>(c =>
        {
            c.Camera = camera;
            c.Offset = above;
        });
        var drops = sky.Add<Particles>(p =>
        {
            if (shelter != default)
                p.Shelter = new(shelter.Center - above, shelter.Size);
            p.Rate = 1500;
            p.StartColor = new(0.75f, 0.82f, 0.90f, 0.6f);
            p.Lifetime = 0.9f;
            p.Box = new(36, 6, 44);
            p.Velocity = new(0, -17, 0);
            p.VelocitySpread = new(0.6f, 2, 0.6f);
            p.Size = 0.02f;
            p.EndSize = 0.02f;
            p.Streak = 0.035f;
        });
        var rain = sky.Add<RainController>(r =>
        {
            r.rainParticle = drops;
            r.rainMaterial = WetWindscreen.MaterialOf(light.Scene.Host);
            r.gradual = true;
            r.gradualStrengthTime = Shower.GrowTime;
            r.gradualSpeedTime = 1.5f;
        });
        light.Add<TruckSpeedChangedFast>(p =>
        {
            p.binaryResponse = false;
            p.onTruckSpeedChangedValuePeriod = rain.SetSpeedValue;
        });
        var patter = sky.Add<AudioSource>(s =>
        {
            s.Clip = Sounds.Rain;
            s.Loops = true;
            s.SpatialBlend = 0;
        });
        var shower = sky.Add<Shower>(s =>
        {
            s.Rain = rain;
            s.Patter = patter;
        });
        light.Add<OnWeatherChange>(w =>
        {
            w.type = WeatherType.Rain;
            w.onWeatherTypeMatch_Strength = shower.Begin;
            w.onWeatherTypeMismatch = shower.End;
        });
    }
}

/// <summary>Keeps the rain above and ahead of the camera.</summary>
public sealed class RainCloud : SceneComponent
{
    public Transform Camera = null!;
    public Vector3 Offset;

    protected override void EachFrame() => Transform.Place(Camera.ToWorld(Offset), Camera.Rotation);
}
