namespace Streethaul.Visual;

/// <summary>A time of day as the shares that the light is reckoned from.</summary>
public readonly struct DayTime
{
    /// <summary>Hours from midnight to sunrise: the sun then stands at the horizon.</summary>
    const int timeCycleHourOffset = 6;

    /// <summary>Of the whole day, 0 at midnight.</summary>
    public readonly float timeValue;

    /// <summary>0 at midnight, 1 at noon, and back.</summary>
    public float timeBounceValue { get; init; }

    /// <summary>Of the half day since noon or midnight.</summary>
    public readonly float timeCycleValue;

    /// <summary>Of the half day since the sun or the moon rose.</summary>
    public readonly float timeCycleValueOffset;

    public DayTime(int hour, int minute)
    {
        var minutes = minute / 60f / 12;
        timeValue = Math.Clamp(hour / 24f + minutes / 2, 0, 1);
        timeBounceValue = Math.Clamp(hour < 12 ? hour / 12f + minutes : (24 - hour) / 12f - minutes, 0, 1);
        timeCycleValue = Math.Clamp(hour % 12 / 12f + minutes, 0, 1);
        timeCycleValueOffset = Math.Clamp((hour + timeCycleHourOffset) % 12 / 12f + minutes, 0, 1);
    }
}
