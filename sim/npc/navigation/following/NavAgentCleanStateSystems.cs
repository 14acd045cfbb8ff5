/*
 * Resets the path state of the agents that a subclass selects through Choose. The base class
 * clears HasPath and SteeringTarget directly, then calls DisableNavigation, where the subclass for
 * finished paths records its tag changes in a command buffer. The other subclass needs no such
 * step, because its agents have navigation off already.
 */
namespace Streethaul.Sim.Npc;

/// <summary>Clears the path of pedestrians whose navigation was disabled, so that they walk straight on.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class NavAgentCleanStateSystem1 : NavAgentCleanStateSystemBase
{
    protected override Query Choose(Query agents) => agents.None<PathPlanning, EnabledNavigationTag, PathDestination>();
}

/// <summary>Ends the navigation of pedestrians who have arrived, or for whom no path was found.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class NavAgentCleanStateSystem2 : NavAgentCleanStateSystemBase
{
    protected override Query Choose(Query agents) => agents.All<AchievedNavTargetTag>();

    protected override void DisableNavigation(Entity agent)
    {
        // While this tag is enabled, NavAgentNavigationSystem and NpcRecalculateNavTargetSystem
        // leave the agent out, and this system would select him again.
        GetCommandBuffer().SetEnabled<AchievedNavTargetTag>(agent, false);
        GetCommandBuffer().SetEnabled<EnabledNavigationTag>(agent, false);
        GetCommandBuffer().SetEnabled<PathDestination>(agent, false);
    }
}

public abstract class NavAgentCleanStateSystemBase : BeginSimulationSystemBase
{
    Query agents = null!;

    /// <summary>
    /// Called once, from OnCreate, to narrow the query of agents that have a path buffer.
    /// </summary>
    protected abstract Query Choose(Query agents);
    protected virtual void DisableNavigation(Entity agent) { }

    protected override void OnCreate()
    {
        base.OnCreate();
        agents =
            Choose(Entities.Query().All<NavAgentTag, NavAgentComponent, NavAgentSteeringComponent, DynamicBuffer<PathBufferElement>>());
        RunsOnlyWith(agents);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in agents)
        {
            var navigations = chunk.Write<NavAgentComponent>();
            var steerings = chunk.Write<NavAgentSteeringComponent>();
            foreach (var i in chunk)
            {
                navigations[i].HasPath = 0;
                // NextPlace now returns the destination. The old SteeringTargetValue can stay,
                // since this flag decides whether it is used.
                steerings[i].SteeringTarget = 0;
                DisableNavigation(chunk.Entities[i]);
            }
        }
    }
}
