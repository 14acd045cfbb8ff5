namespace Streethaul.Sim.Roads;

/// <summary>Light cycles and groups that a junction doesn't share with others.</summary>
public static class OwnCycles
{
    const float GreenOfNewPhase = 15; // seconds
    const float YellowOfNewPhase = 3; // seconds
    const float RedAfterNewPhase = 2; // seconds

    /// <summary>The new cycles start as copies of the shared ones.</summary>
    public static void UseOwnCycles(this TrafficLightCrossroad crossroad)
    {
        if (crossroad.CustomSettings)
            return;
        crossroad.ResetToDefaultTimings();
        crossroad.CustomSettings = true;
    }

    /// <summary>All groups except those of arrows.</summary>
    public static TrafficLightHandler[] GetPhases(this TrafficLightCrossroad crossroad) =>
        [.. crossroad.GetHandlers().Where(handler => !crossroad.IsArrowLight(handler)).OrderBy(handler => handler.RelatedLightIndex)];

    /// <summary>Adds a group that is green at the end of the cycle, while all others wait. Pedestrians cross then.</summary>
    public static TrafficLightHandler? AddPhase(this TrafficLightCrossroad crossroad)
    {
        crossroad.UseOwnCycles();
        var start = crossroad.GetMaxTotalCycleTime();
        var others = crossroad.GetPhases();
        if (crossroad.CreateCustomTrafficLightHandler(crossroad.GetNextLightIndex()) is not { } added)
            return null;
        foreach (var other in others)
            WaitAtEnd(other.lightStates, GreenOfNewPhase + YellowOfNewPhase + RedAfterNewPhase);
        added.lightStates =
        [
            new(LightState.Red, start), new(LightState.Green, GreenOfNewPhase),
            new(LightState.Yellow, YellowOfNewPhase), new(LightState.Red, RedAfterNewPhase),
        ];
        return added;
    }

    /// <summary>Adds red at the end of the cycle, but before the step that announces green.</summary>
    static void WaitAtEnd(List<LightStateInfo> cycle, float duration)
    {
        var end = cycle is [.., { LightState: LightState.RedYellow }] ? cycle.Count - 1 : cycle.Count;
        if (end > 0 && cycle[end - 1].LightState == LightState.Red)
            cycle[end - 1] = cycle[end - 1] with { Duration = cycle[end - 1].Duration + duration };
        else
            cycle.Insert(end, new(LightState.Red, duration));
    }

    /// <summary>The phase's nodes return to the group of their road.</summary>
    public static void RemovePhase(this TrafficLightCrossroad crossroad, TrafficLightHandler phase)
    {
        foreach (var node in phase.TrafficNodes.ToArray())
            crossroad.AddLight(node, crossroad.FindGroupOfRoad(node));
        crossroad.TryToRemoveTrafficLightHandler(phase, destroy: true);
    }

    /// <summary>
    /// Returns the light group of the node's road. It follows from the group of any other node: nodes on the same road share a group, 0 or
    /// 1, and those on the crossing road have the other one.
    /// </summary>
    static int FindGroupOfRoad(this TrafficLightCrossroad crossroad, TrafficNode node)
    {
        const float alongRoad = 0.7f;
        TrafficNode? other = crossroad.TrafficNodes.Find(other => other != node && other.TrafficLightHandler is { RelatedLightIndex: < 2 });
        if (other is null)
            return node.GetUsualLightIndex();
        var group = other.TrafficLightHandler!.RelatedLightIndex;
        return MathF.Abs(Vector3.Dot(node.Transform.Forward, other.Transform.Forward)) > alongRoad ? group : 1 - group;
    }

    /// <summary>
    /// Roads that cross each other have different light groups. Nodes with even slots lie on one road, those with odd slots on the other.
    /// </summary>
    public static int GetUsualLightIndex(this TrafficNode node) => node.TempCreatorLocalIndex % 2;
}
