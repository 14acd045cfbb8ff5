/*
 * Packs the eight values of a WeatherParameters that change the light into an immutable value. Of
 * copies them out, without type, chance and strength, and Lerp mixes two tints into a new one.
 */
namespace Streethaul.Visual;

/// <summary>How the weather changes the light at the moment, possibly halfway between two types of weather.</summary>
readonly record struct WeatherTint(
    Color Day,
    Color Night,
    Color Sunrise,
    Color Sunset,
    float DayIntensity,
    float NightIntensity,
    float Probe,
    float Clouds)
{
    /// <summary>
    /// The arguments go by position, so swapping two colors or two floats would still compile.
    /// </summary>
    public static WeatherTint Of(WeatherParameters p) => new(p.dayLightColor, p.nightLightColor, p.sunriseColor, p.sunsetColor,
        p.dayLightIntensityMultiplier, p.nightLightIntensityMultiplier, p.reflectionProbeMultiplier, p.cloudiness);

    /// <summary>
    /// float.Lerp doesn't clamp: clouds of 0 and 1 give 0.25 at t = 0.25, but 1.5 at t = 1.5.
    /// </summary>
    public static WeatherTint Lerp(in WeatherTint a, in WeatherTint b, float t) => new(
        Color.Lerp(a.Day, b.Day, t),
        Color.Lerp(a.Night, b.Night, t),
        Color.Lerp(a.Sunrise, b.Sunrise, t),
        Color.Lerp(a.Sunset, b.Sunset, t),
        float.Lerp(a.DayIntensity, b.DayIntensity, t),
        float.Lerp(a.NightIntensity, b.NightIntensity, t),
        float.Lerp(a.Probe, b.Probe, t),
        float.Lerp(a.Clouds, b.Clouds, t));
}
