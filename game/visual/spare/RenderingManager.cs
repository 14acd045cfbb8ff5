namespace Streethaul.Visual;

public enum RenderingOptions { None, Weather, DayTimeCycle, ReflectionProbeTracking }

/// <summary>Turns the weather and the course of the day on or off in a scene.</summary>
public sealed class RenderingManager : SceneComponent
{
    public WeatherController weatherController = null!;
    public DayTimeCycleController daytimeController = null!;
    public List<RenderingOptions> enabledOptions = [];

    protected override void FirstFrame() => Apply();

    public void Initialize(List<RenderingOptions> options)
    {
        enabledOptions = options;
        Apply();
    }

    void Apply()
    {
        weatherController.Enabled = enabledOptions.Contains(RenderingOptions.Weather);
        daytimeController.Enabled = enabledOptions.Contains(RenderingOptions.DayTimeCycle);
    }
}
