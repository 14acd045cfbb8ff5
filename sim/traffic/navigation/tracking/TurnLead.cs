namespace Streethaul.Sim.Traffic;

/// <summary>
/// Distance to a waypoint, in metres, at which a long vehicle steers for the next one. In a left bend it must turn early, or its front
/// swings out over the right kerb. In a right bend it must turn late, or its rear cuts across that kerb.
/// </summary>
public struct TurnLead
{
    public float Left, Right;
}

/// <summary>
/// Add it next to a <see cref="TrafficCarNavigationOverride"/>. It replaces the distances at which that reaches waypoints and a path's end.
/// </summary>
public sealed class TurnLeadAuthoring : SceneComponent
{
    public TurnLead lead;
}

sealed class TurnLeadBaker : Baker<TurnLeadAuthoring>
{
    protected override void Bake(TurnLeadAuthoring authored) => AddComponent(GetEntity(), authored.lead);
}
