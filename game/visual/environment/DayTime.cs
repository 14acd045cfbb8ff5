namespace Streethaul.Visual;

/// <summary>A time of day, expressed as the shares from which the light is calculated.</summary>
public readonly struct DayTime
{
    public const int SunriseHour = 6;

    /// <summary>Share of the whole day that has passed since midnight.</summary>
    public readonly float timeValue;

    /// <summary>Rises from 0 at midnight to 1 at noon, and falls back to 0.</summary>
    public float timeBounceValue { get; init; }

    /// <summary>Share of the half day that has passed since noon or midnight.</summary>
    public readonly float timeCycleValue;

    /// <summary>Share of the half day that has passed since the sun or the moon rose.</summary>
    public readonly float timeCycleValueOffset;

    /// <param name="timeCycleHourOffset">Hours from midnight to sunrise, when the sun stands at the horizon.</param>
    public DayTime(int hour, int minute, int timeCycleHourOffset = SunriseHour)
    {
        var minutes = minute / 60f / 12;
        timeValue = Math.Clamp(hour / 24f + minutes / 2, 0, 1);
        timeBounceValue = Math.Clamp(hour < 12 ? hour / 12f + minutes : (24 - hour) / 12f - minutes, 0, 1);
        timeCycleValue = Math.Clamp(hour % 12 / 12f + minutes, 0, 1);
        timeCycleValueOffset = Math.Clamp((hour + timeCycleHourOffset) % 12 / 12f + minutes, 0, 1);
    }
}
