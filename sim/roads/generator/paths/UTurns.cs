namespace Streethaul.Sim.Roads;

/// <summary>Creates U-turns from the lane next to the middle of the road, at junctions that allow them.</summary>
static class UTurns
{
    public static Path? TryToCreateUTurn(AutoPathPass pass, TrafficNode node, int laneIndex)
    {
        var index = pass.Nodes.IndexOf(node);
        var isAllowed = laneIndex == 0 && pass.Creator.UTurnIsAvailable(index) && pass.Creator.GetUTurnData(index);
        return isAllowed ? pass.CreatePath(PathDirectionType.Left, "PathUTurn", node, node, laneIndex, laneIndex, arc: true) : null;
    }
}
