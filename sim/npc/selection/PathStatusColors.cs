namespace Streethaul.Sim.Npc;

/// <summary>Colours of an agent's outline: one while it is selected, and one for each status of its route.</summary>
static class PathStatusColors
{
    public static readonly Color Failed = new(1, 0, 0);

    static readonly Color selectedAgent = new(0, 1, 0),
        waiting = new(1, 0.92156863f, 0.015686275f),
        found = new(1, 0, 1),
        onTheWay = new(0, 0, 1);

    public static Color GetColorByStatus(PathStatus status, bool selected) => status switch
    {
        _ when selected => selectedAgent,
        PathStatus.WaitingForPath or PathStatus.Complete => waiting,
        PathStatus.TargetNotExist or PathStatus.NotFound => Failed,
        PathStatus.Found => found,
        PathStatus.OnTheWay => onTheWay,
        _ => Color.Clear,
    };
}
