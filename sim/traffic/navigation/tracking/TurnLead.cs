namespace Streethaul.Sim.Traffic;

/// <summary>
/// Distance to a waypoint, in metres, at which a long vehicle steers for the next one. In a left bend it must turn early, or its front
/// swings out over the right kerb, but not so early that it cuts through oncoming cars. In a right bend it must turn late, or its rear cuts
/// across that kerb.
/// </summary>
public struct TurnLead
{
    public float Left, Right;
}

/// <summary>
/// Belongs beside a <see cref="TrafficCarNavigationOverride"/>, whose distances for waypoints and for the path's end it replaces.
/// </summary>
public sealed class TurnLeadAuthoring : SceneComponent
{
    public TurnLead lead;
}

sealed class TurnLeadBaker : Baker<TurnLeadAuthoring>
{
    protected override void Bake(TurnLeadAuthoring authored) => AddComponent(GetEntity(), authored.lead);
}
