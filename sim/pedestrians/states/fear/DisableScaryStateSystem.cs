namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets pedestrians walk again when they are no longer frightened.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class DisableScaryStateSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query()
            .All<ScaryRunningTag, NextStateComponent, DestinationComponent>()
            .None<CustomMovementTag, HasImpactTriggerTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
        {
            var requests = chunk.Write<NextStateComponent>();
            var destinations = chunk.Read<DestinationComponent>();
            foreach (var i in chunk)
            {
                requests[i].TryToSetNextState(PedestrianCheckTrafficLightUtils.GetCrossingState(Entities, destinations[i]));
                requests[i].RemoveState = ActionState.ScaryRunning;
                GetCommandBuffer().Remove<ScaryRunningTag>(chunk.Entities[i]);
                GetCommandBuffer().Remove<ProcessScaryRunningTag>(chunk.Entities[i]);
                GetCommandBuffer().Remove<ImpactTriggerData>(chunk.Entities[i]);
            }
        }
    }
}
