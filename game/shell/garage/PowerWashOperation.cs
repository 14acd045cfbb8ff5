namespace Streethaul.Shell;

/// <summary>Takes the dirt off the truck where the water hits it.</summary>
public sealed class PowerWashOperation : SceneComponent
{
    public float successCleanRatio = 0.8f;

    /// <summary>The part of the screen that the water reaches.</summary>
    public RectTransform? washingArea;

    /// <summary>Raised with the clean share of the truck, 0 to 1.</summary>
    public static event Action<float> onPowerWashCleanRatioUpdate
    {
        add => PowerWashEvents.Current.CleanRatio += value;
        remove => PowerWashEvents.Current.CleanRatio -= value;
    }
}

/// <summary>Kept by the host, so that the wash screen may listen before the garage is loaded.</summary>
sealed class PowerWashEvents
{
    public Action<float>? CleanRatio;

    public static PowerWashEvents Current
    {
        get
        {
            var host = Host.Current ?? throw new InvalidOperationException("No game is running.");
            if (host.Service<PowerWashEvents>() is not { } events) host.SetService(events = new PowerWashEvents());
            return events;
        }
    }
}
