namespace Streethaul.Driving;

/// <summary>
/// Announces the street on which the truck drives. Derived classes find the street names, since this differs with how the city is loaded.
/// </summary>
public abstract class StreetNameAnnouncer : PlayerBehavior
{
    /// <summary>Seconds.</summary>
    const float checkFrequency = 1;

    public Transform truckTransform = null!;
    public bool initialized;

    protected readonly StreetNameWatch watch = new();
    float t; // seconds since the last check

    protected StreetNameAnnouncer() => playerBehavior = ePlayerBehaviors.StreetAnnouncements;

    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        if (!on || initialized)
            return;
        initialized = true;
        Object.SetActive(true);
        Begin();
    }

    protected virtual void Begin() { }

    /// <summary>Called before each check for a new street.</summary>
    protected virtual void RefreshNames() { }

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t <= checkFrequency)
            return;
        t = 0;
        RefreshNames();
        watch.CheckForNewAnnouncement(truckTransform);
    }
}
