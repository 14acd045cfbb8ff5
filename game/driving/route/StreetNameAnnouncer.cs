namespace Streethaul.Driving;

/// <summary>
/// Announces the street on which the truck drives. Derived classes find the street names, since this differs with how the city is loaded.
/// </summary>
public abstract class StreetNameAnnouncer : PreparedPlayerBehavior
{
    /// <summary>Seconds between two checks.</summary>
    const float checkFrequency = 1;

    public Transform truckTransform = null!;

    protected readonly StreetNameWatch watch = new();
    float t; // seconds since the last check

    protected StreetNameAnnouncer() => playerBehavior = ePlayerBehaviors.StreetAnnouncements;

    protected override void Prepare()
    {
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
