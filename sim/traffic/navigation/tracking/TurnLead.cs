namespace Streethaul.Sim.Traffic;

/// <summary>
/// How far ahead of its middle a long vehicle steers, in metres. Where its lane bends to the left it must turn in early, or its front
/// swings out over the right kerb. Where it bends to the right it must turn in late, or its rear cuts across that kerb.
/// </summary>
public struct TurnLead
{
    public float Left, Right;
}

/// <summary>
/// Belongs beside a <see cref="TrafficCarNavigationOverride"/>, and takes the place of its distances to a lane's end and points.
/// </summary>
public sealed class TurnLeadAuthoring : SceneComponent
{
    public TurnLead lead;
}

sealed class TurnLeadBaker : Baker<TurnLeadAuthoring>
{
    protected override void Bake(TurnLeadAuthoring authored) => AddComponent(GetEntity(), authored.lead);
}
