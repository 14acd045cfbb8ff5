namespace Streethaul.Sim.Roads;

/// <summary>Which groups of traffic may use a path or a waypoint.</summary>
public sealed class TrafficGroupMask : ICloneable
{
    public enum MaskType
    {
        Default = 0,
        Allowed = 1,
        Forbidden = 2,
        CustomGroup = 3,
    }

    public MaskType TrafficMaskGroup;
    public TrafficGroupType TrafficGroupAllowed = (TrafficGroupType)(-1);
    public TrafficGroupType TrafficGroupForbidden;

    /// <summary>Index of a named group in the settings.</summary>
    public int GroupIndex;

    public TrafficGroupType GetValue() => TrafficMaskGroup switch
    {
        MaskType.Default => TrafficGroupMaskSettings.GetDefault(),
        MaskType.Allowed => TrafficGroupAllowed,
        MaskType.Forbidden => ~TrafficGroupForbidden,
        MaskType.CustomGroup => TrafficGroupMaskSettings.GetCustomGroup(GroupIndex),
        _ => 0,
    };

    public object Clone() => MemberwiseClone();
    public TrafficGroupMask GetClone() => (TrafficGroupMask)Clone();
}
