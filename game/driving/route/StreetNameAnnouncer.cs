namespace Streethaul.Driving;

/// <summary>
/// Announces the street on which the truck drives. Derived classes find the street names, since this differs with how the city is loaded.
/// </summary>
public abstract class StreetNameAnnouncer : PreparedPlayerBehavior
{
    const float CheckSeconds = 1;

    public Transform truckTransform = null!;

    protected readonly StreetNameWatch watch = new();
    float sinceCheck;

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
        sinceCheck += Host.Time.Delta;
        if (sinceCheck <= CheckSeconds)
            return;
        sinceCheck = 0;
        RefreshNames();
        watch.CheckForNewAnnouncement(truckTransform);
    }
}
