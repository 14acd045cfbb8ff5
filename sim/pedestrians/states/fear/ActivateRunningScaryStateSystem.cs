using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Makes frightened pedestrians run: onward, or back if the danger lies ahead, if they stood, or if their light is red. Some scream.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class ActivateRunningScaryStateSystem : BeginSimulationSystemBase
{
    Query people = null!;
    Screams screams = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        screams = new Screams(Entities);
        people = Entities.Query()
            .All<ProcessScaryRunningTag, DestinationComponent, NextStateComponent, StateComponent>().All<LocalTransform>()
            .None<ScaryRunningTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        screams.Begin((float)World.Time.ElapsedTime);
        foreach (var chunk in people)
        {
            var frights = chunk.Read<ProcessScaryRunningTag>();
            var transforms = chunk.Read<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            var destinations = chunk.Read<DestinationComponent>();
            var requests = chunk.Write<NextStateComponent>();
            foreach (var i in chunk)
            {
                // Whoever still runs from the last fright needs no request. If it were refused, nothing would end his flight any more.
                if (!states[i].Flees()
                    && !requests[i].TryToSetNextState(ActionState.ScaryRunning))
                {
                    GetCommandBuffer().Remove<ProcessScaryRunningTag>(chunk.Entities[i]);
                    GetCommandBuffer().Remove<ScaryRunningTag>(chunk.Entities[i]);
                    continue;
                }
                if (TurnsBack(states[i], transforms[i].Position - frights[i].TriggerPosition, destinations[i]))
                {
                    // Not only a new target: he would first follow his path round a car to its end, towards the danger.
                    PlannedPath.TurnBack(chunk, i);
                    if (BenchLeader.IsOnTheWay(Entities, chunk.Entities[i]))
                        GetCommandBuffer().LetGo(chunk.Entities[i], BenchLeader.Instance);
                }
                screams.TryToScream(GetCommandBuffer(), chunk.Entities[i], transforms[i].Position);
                GetCommandBuffer().SetEnabled<HasTargetTag>(chunk.Entities[i], true);
                GetCommandBuffer().SetEnabled<ScaryRunningTag>(chunk.Entities[i], true);
                GetCommandBuffer().SetEnabled<ProcessScaryRunningTag>(chunk.Entities[i], false);
            }
        }
    }

    bool TurnsBack(in StateComponent state, Vector3 away, in DestinationComponent destination) =>
        state.IsMovementState(MovementState.Idle)
        || Vector3.Dot(away, destination.Value - destination.PreviousDestination) < 0
            && !NextNodeChoice.IsDeadEnd(Entities, destination.DestinationNode, destination.PreviuosDestinationNode)
        || Entities.TryRead(destination.DestinationLightEntity, out LightHandlerComponent light) && light.State == LightState.Red;
}
