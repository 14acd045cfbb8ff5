/*
 * Ends detours in two cases that share ClearAvoidance, which empties the corner buffer, stops the
 * steering and switches the avoidance tag off. DisableAvoidanceSystem acts while navigation is on
 * and the pedestrian has arrived or asks for a new target; ForceDisableAvoidanceSystem acts once
 * navigation is off. LocalAvoidanceObstacleSystem plans only for pedestrians whose avoidance tag
 * is off, so a replacement has to wait for this step.
 */
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Ends detours that are finished or replaced by a new one.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class DisableAvoidanceSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<PathLocalAvoidanceEnabledTag, EnabledNavigationTag>()
            .All<DynamicBuffer<PathPointAvoidanceElement>, NavAgentComponent, NavAgentSteeringComponent>()
            .Any<UpdateNavTargetTag, AchievedNavTargetTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
        {
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var hasArrived = chunk.Enabled<AchievedNavTargetTag>();
            foreach (var i in chunk)
            {
                // UpdateNavTargetTag stays as it is, so a request for a new detour outlives the
                // old one and reaches the planner.
                isNavigating[i] = false;
                hasArrived[i] = false;
                ClearAvoidance(chunk, i);
            }
        }
    }

    internal static void ClearAvoidance(Chunk chunk, int i)
    {
        // DetourJob appends its corners and steers to index 0, so a point left here would be
        // walked to first.
        chunk.Read<DynamicBuffer<PathPointAvoidanceElement>>()[i].Clear();
        ClearAvoidance(ref chunk.Write<NavAgentComponent>()[i], ref chunk.Write<NavAgentSteeringComponent>()[i]);
        chunk.SetEnabled<PathLocalAvoidanceEnabledTag>(i, false);
    }

    /// <summary>
    /// Leaves ObstacleEntity alone, because DetourJob needs it to plan a replacement.
    /// </summary>
    public static void ClearAvoidance(ref NavAgentComponent navAgentComponent, ref NavAgentSteeringComponent navAgentSteeringComponent)
    {
        navAgentSteeringComponent.SteeringTarget = 0;
        navAgentComponent.HasPath = 0;
    }
}

/// <summary>Clears the detours of pedestrians whose navigation another system has switched off.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class ForceDisableAvoidanceSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<PathLocalAvoidanceEnabledTag>()
            .All<DynamicBuffer<PathPointAvoidanceElement>, NavAgentComponent, NavAgentSteeringComponent>()
            .Off<EnabledNavigationTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
            foreach (var i in chunk)
                DisableAvoidanceSystem.ClearAvoidance(chunk, i);
    }
}
