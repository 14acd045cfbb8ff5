using System.Collections;
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>
/// Lights the drive by the machine's clock and the weather. The sun moves across the sky, and at night the moon replaces it.
/// </summary>
public sealed class DayTimeCycleController : SceneComponent
{
    const float UpdateSeconds = 5;

    /// <summary>If true, hour and minute stay as they are set instead of following the clock. Pictures need a fixed time.</summary>
    public bool debug;
    public int hour = 12, minute;

    /// <summary>Hours from midnight to sunrise, when the sun stands at the horizon.</summary>
    public int timeCycleHourOffset = DayTime.SunriseHour;

    // ---- a "gap" is a range, and some run backwards; a "value" is a share of the day, a "bounce value" 0 at midnight and 1 at noon ----

    public Vector2 dayLightEnableGap, dayLightIntensityValueGap, dayLightIntensityGap;
    public Vector2 nightLightEnableGap, nightLightIntensityBounceValueGap, nightLightIntensityGap;
    public Vector2 sunriseEnableGap, sunriseValueGap, sunsetEnableGap, sunsetValueGap;
    public Vector2 reflectionProbeIntensityBounceValueGap, reflectionProbeIntensityGap;
    public Curve dayColorAnimationCurve = Curve.Line(0, 0, 1, 1), nightColorAnimationCurve = Curve.Line(0, 0, 1, 1);
    public Curve sunriseColorAnimationCurve = Curve.Line(0, 0, 1, 1), sunsetColorAnimationCurve = Curve.Line(0, 0, 1, 1);

    /// <summary>Range between midnight (0) and noon (1) in which windows and lamps go out.</summary>
    public Vector2 lampsOutBounceValueGap = new(0.42f, 0.54f);
    public float weather_ApplyTime = 10;

    public Color clearSky = Sun.DefaultSkyTop,
        clearHorizon = Sun.DefaultHorizon,
        cloudySky = Color.Hex("8d99a5"),
        cloudyHorizon = Color.Hex("b4bcc3");

    /// <summary>Turns with the time of day, and carries the light.</summary>
    public Transform lightRotationPivot = null!;
    public Sun lightSource = null!;

    /// <summary>The weather that is shown now: one of the types, or a mixture while it changes.</summary>
    WeatherParameters weather = WeatherParameters.defaultWeather;
    Routine? weatherChangeRoutine;
    float sinceUpdate;

    protected override void TurnedOn() => WeatherController.weatherChange += OnNewWeather;

    /// <summary>Leaves windows and lamps lit, and the ambient light as weak as at midnight.</summary>
    protected override void TurnedOff()
    {
        WeatherController.weatherChange -= OnNewWeather;
        Show(new DayTime(hour, minute, timeCycleHourOffset) { timeBounceValue = 0 });
    }

    protected override void FirstFrame()
    {
        if (debug)
            UpdateValues();
        else
            UpdateTimeCycle();
    }

    protected override void EachFrame()
    {
        if (debug)
            return;
        sinceUpdate += Host.Time.Delta;
        if (sinceUpdate <= UpdateSeconds)
            return;
        sinceUpdate = 0;
        UpdateTimeCycle();
    }

    public void UpdateTimeCycle()
    {
        var now = DateTime.Now;
        hour = now.Hour;
        minute = now.Minute;
        UpdateValues();
    }

    public void UpdateValues() => Show(new DayTime(hour, minute, timeCycleHourOffset));

    void Show(in DayTime time)
    {
        lightRotationPivot.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI * time.timeCycleValueOffset);
        var ambientT = Share(time.timeBounceValue, reflectionProbeIntensityBounceValueGap);
        lightSource.AmbientIntensity = Along(reflectionProbeIntensityGap, ambientT) * weather.reflectionProbeMultiplier;
        lightSource.Night = 1 - Share(time.timeBounceValue, lampsOutBounceValueGap);
        lightSource.SkyTop = Color.Lerp(clearSky, cloudySky, weather.cloudiness);
        lightSource.Horizon = Color.Lerp(clearHorizon, cloudyHorizon, weather.cloudiness);
        lightSource.Cloudiness = weather.cloudiness;
        SetLight(time);
    }

    /// <summary>Outside of all ranges the light stays as it is.</summary>
    void SetLight(in DayTime time)
    {
        lightSource.Color = ColorAt(time, weather) ?? lightSource.Color;
        lightSource.ClearColor = ColorAt(time, WeatherParameters.defaultWeather) ?? lightSource.ClearColor;
        var dayT = Share(time.timeValue, dayLightIntensityValueGap);
        var nightT = Share(time.timeBounceValue, nightLightIntensityBounceValueGap);
        if (IsWithin(time.timeValue, dayLightEnableGap))
            lightSource.Intensity = Along(dayLightIntensityGap, dayT) * weather.dayLightIntensityMultiplier;
        else if (IsWithin(time.timeBounceValue, nightLightEnableGap))
            lightSource.Intensity = Along(nightLightIntensityGap, nightT) * weather.nightLightIntensityMultiplier;
    }

    Color? ColorAt(in DayTime time, WeatherParameters sky)
    {
        var dayT = Share(time.timeValue, dayLightIntensityValueGap);
        var nightT = Share(time.timeBounceValue, nightLightIntensityBounceValueGap);
        var day = Color.Lerp(sky.sunriseColor, sky.dayLightColor, Weight(dayColorAnimationCurve, dayT));
        var night = Color.Lerp(sky.sunsetColor, sky.nightLightColor, Weight(nightColorAnimationCurve, nightT));
        if (IsWithin(time.timeValue, sunriseEnableGap))
            return Color.Lerp(night, sky.sunriseColor, Weight(sunriseColorAnimationCurve, Share(time.timeValue, sunriseValueGap)));
        if (IsWithin(time.timeValue, sunsetEnableGap))
            return Color.Lerp(day, sky.sunsetColor, Weight(sunsetColorAnimationCurve, Share(time.timeValue, sunsetValueGap)));
        return IsWithin(time.timeValue, dayLightEnableGap) ? day
            : IsWithin(time.timeBounceValue, nightLightEnableGap) ? night
            : null;
    }

    static float Share(float value, Vector2 gap) => Helpers.Remap(value, gap.X, gap.Y, 0, 1);
    static float Along(Vector2 gap, float share) => float.Lerp(gap.X, gap.Y, share);
    static float Weight(Curve curve, float share) => Math.Clamp(curve.Evaluate(share), 0, 1);
    static bool IsWithin(float value, Vector2 gap) => value >= gap.X && value <= gap.Y;

    // ---- weather ----

    public void OnNewWeather(WeatherParameters parameters, bool instant)
    {
        if (instant)
        {
            WeatherChangeInstant(parameters);
            return;
        }
        StopRoutine(weatherChangeRoutine);
        weatherChangeRoutine = StartRoutine(WeatherChange(parameters));
    }

    public void WeatherChangeInstant(WeatherParameters parameters)
    {
        StopRoutine(weatherChangeRoutine);
        Log.Info("[Weather] Instant weather change");
        weather = parameters;
        UpdateValues();
    }

    /// <summary>Blends from the state that the last change has reached.</summary>
    public IEnumerator WeatherChange(WeatherParameters parameters)
    {
        if (weather_ApplyTime <= 0)
        {
            WeatherChangeInstant(parameters);
            yield break;
        }
        var start = weather;
        weather = new WeatherParameters();
        for (var elapsed = 0f; elapsed <= weather_ApplyTime; elapsed += Host.Time.Delta)
        {
            weather.Blend(start, parameters, Math.Clamp(elapsed / weather_ApplyTime, 0, 1));
            UpdateValues();
            yield return null;
        }
    }
}
