/*
 * Answers which traffic may pass for masks that use the default or a custom group. The static
 * members look up the shared object through the current host at each call, and fall back if there
 * is no host or no settings. TrafficGroupMask stores only an index into CustomGroups, so
 * reordering or removing entries changes what existing masks mean.
 */
namespace Streethaul.Sim.Roads;

/// <summary>The groups that paths allow by default, and named sets of groups. All scenes of a host share one object.</summary>
public sealed class TrafficGroupMaskSettings : AssetRecord
{
    public sealed class CustomGroupData
    {
        public string GroupName = "";
        public TrafficGroupType TrafficGroup;
    }

    /// <summary>
    /// Casting -1 sets every bit, and the mask then clears those of Tram, so a group whose bit is
    /// added later is allowed too.
    /// </summary>
    const TrafficGroupType AllButTrams = (TrafficGroupType)(-1) & ~TrafficGroupType.Tram;

    public TrafficGroupType DefaultGroup = AllButTrams;

    public List<CustomGroupData> CustomGroups =
    [
        new() { GroupName = "Default", TrafficGroup = TrafficGroupType.Default },
        new() { GroupName = "Parking", TrafficGroup = TrafficGroupType.Default | TrafficGroupType.Taxi | TrafficGroupType.Police },
    ];

    static TrafficGroupMaskSettings? Shared => Host.Current?.Service<TrafficGroupMaskSettings>();

    public static bool HasSettings => Shared is not null;
    public static int GroupCount => Shared?.CustomGroups.Count ?? 0;
    public static string[] GroupHeaders => Shared is { } settings ? [.. settings.CustomGroups.Select(group => group.GroupName)] : [];

    /// <summary>Without settings, only ordinary cars are allowed.</summary>
    public static TrafficGroupType GetDefault() => Shared?.DefaultGroup ?? TrafficGroupType.Default;

    public static CustomGroupData? GetGroupData(int groupIndex) =>
        Shared is { } settings && groupIndex >= 0 && groupIndex < settings.CustomGroups.Count ? settings.CustomGroups[groupIndex] : null;

    /// <summary>
    /// With the two groups listed above, index 1 gives the value of Parking, while index 2 or -1
    /// gives DefaultGroup.
    /// </summary>
    public static TrafficGroupType GetCustomGroup(int groupIndex) => GetGroupData(groupIndex)?.TrafficGroup ?? GetDefault();

    public static void SetCustomGroup(int groupIndex, TrafficGroupType newGroup)
    {
        if (GetGroupData(groupIndex) is { } group)
            group.TrafficGroup = newGroup;
    }
}
