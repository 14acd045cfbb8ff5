namespace Streethaul.Visual;

public enum WeatherType { Clear, Rain, Count }

/// <summary>How one type of weather changes the light.</summary>
public sealed class WeatherParameters
{
    public static readonly WeatherParameters defaultWeather = new();

    public WeatherType weatherType = WeatherType.Clear;

    /// <summary>The weather can begin when a random number from 0 to 1 isn't above this value.</summary>
    public float chance;

    /// <summary>How hard it rains, from 0 to 1.</summary>
    public float weatherStrength = 1;

    /// <summary>0 for a clear sky, 1 for a grey one.</summary>
    public float cloudiness;
    public Color dayLightColor = new(1, 0.9779149f, 0.9103774f), nightLightColor = new(0.3513706f, 0.4446616f, 0.5283019f);
    public Color sunriseColor = new(0.9773585f, 0.6578132f, 0.3964756f), sunsetColor = new(0.9773585f, 0.6578132f, 0.3964756f);
    public float dayLightIntensityMultiplier = 1, nightLightIntensityMultiplier = 1, reflectionProbeMultiplier = 1;

    /// <summary>Sets all values that change the light to a mixture of two types of weather.</summary>
    public void Blend(WeatherParameters from, WeatherParameters to, float share)
    {
        cloudiness = float.Lerp(from.cloudiness, to.cloudiness, share);
        dayLightColor = Color.Lerp(from.dayLightColor, to.dayLightColor, share);
        nightLightColor = Color.Lerp(from.nightLightColor, to.nightLightColor, share);
        sunriseColor = Color.Lerp(from.sunriseColor, to.sunriseColor, share);
        sunsetColor = Color.Lerp(from.sunsetColor, to.sunsetColor, share);
        dayLightIntensityMultiplier = float.Lerp(from.dayLightIntensityMultiplier, to.dayLightIntensityMultiplier, share);
        nightLightIntensityMultiplier = float.Lerp(from.nightLightIntensityMultiplier, to.nightLightIntensityMultiplier, share);
        reflectionProbeMultiplier = float.Lerp(from.reflectionProbeMultiplier, to.reflectionProbeMultiplier, share);
    }
}

/// <summary>The types of weather in a place. Earlier entries take precedence.</summary>
public sealed class WeatherRenderingData : AssetRecord
{
    public List<WeatherParameters> weatherParameters = [];

    /// <summary>Returns the chance of each type, in the order of the list.</summary>
    public void GetChances(out OrderedDictionary<WeatherType, float> chances)
    {
        chances = [];
        foreach (var entry in weatherParameters)
            chances.TryAdd(entry.weatherType, entry.chance);
    }

    /// <summary>Returns null for a type that isn't in the list.</summary>
    public WeatherParameters? GetParameters(WeatherType type) => weatherParameters.Find(p => p.weatherType == type);
}
