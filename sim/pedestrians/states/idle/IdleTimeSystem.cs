namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets pedestrians rest at an idle node for the time that the node sets, and then sends them on.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class IdleTimeSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<IdleTimeComponent, StateComponent, NextStateComponent, DestinationComponent>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in people)
        {
            var rests = chunk.Write<IdleTimeComponent>();
            var states = chunk.Read<StateComponent>();
            var requests = chunk.Write<NextStateComponent>();
            var destinations = chunk.Write<DestinationComponent>();
            foreach (var i in chunk)
            {
                if (!rests[i].IsInitialized)
                    Begin(chunk.Entities[i], now, ref rests[i], ref requests[i], ref destinations[i]);
                else if (HasEnded(rests[i], now, states[i], requests[i]))
                    GetCommandBuffer().Run(chunk.Entities[i], RestLeader.End);
            }
        }
    }

    void Begin(Entity person, float now, ref IdleTimeComponent rest, ref NextStateComponent next, ref DestinationComponent destination)
    {
        rest.IsInitialized = true;
        if (Entities.TryRead(rest.IdleNode, out NodeIdleComponent node))
        {
            rest.DisableIdleTimestamp =
                now + VantrelMathematicsExtension.GetRandomValue(node.MinIdleTime, node.MaxIdleTime, now, person.Index);
            if (next.TryToSetNextState(ActionState.Idle, ref destination))
                return;
        }
        else if (Entities.Exists(rest.IdleNode))
            Log.WarnOnce(
                $"Pedestrians can't rest at a node without a duration: {nameof(PedestrianNodeKinds)} has to give it a {nameof(NodeIdleComponent)}.");
        GetCommandBuffer().LetGo(person, RestLeader.Instance);
    }

    /// <summary>Whether the time is over or the pedestrian has another state by now.</summary>
    static bool HasEnded(in IdleTimeComponent rest, float now, in StateComponent state, in NextStateComponent next)
    {
        var isOver = now >= rest.DisableIdleTimestamp;
        if (state.IsActionState(ActionState.Idle))
            return isOver || !state.IsMovementState(MovementState.Idle);
        return !next.HasNextState || isOver || !next.HasNextState(ActionState.Idle);
    }
}
