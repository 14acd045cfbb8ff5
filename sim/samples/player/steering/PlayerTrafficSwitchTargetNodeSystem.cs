using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Moves the player's car to the path that he has chosen, when it arrives at a node. Without a choice, the car waits there.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class PlayerTrafficSwitchTargetNodeSystem : BeginSimulationSystemBase
{
    Query updateQuery = null!;
    PathEntry entry = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        updateQuery = Entities.Query()
            .All<TrafficPathComponent, TrafficTargetDirectionComponent, TrafficDestinationComponent, TrafficStateComponent>()
            .All<SpeedComponent, TrafficSwitchTargetNodeRequestTag, TrafficPlayerControlTag, HasDriverTag>().All<LocalTransform>()
            .Present<TrafficEnteringTriggerNodeTag, TrafficNextTrafficNodeRequestTag>();
        entry = new PathEntry(Entities);
        RunsOnlyWith(updateQuery);
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        foreach (var chunk in updateQuery)
            foreach (var i in chunk)
                SwitchTrafficNode(graph, chunk, i);
    }

    void SwitchTrafficNode(PathGraphSystem.Singleton graph, Chunk chunk, int i)
    {
        var car = chunk.Entities[i];
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref var state = ref chunk.Write<TrafficStateComponent>()[i];
        if (destination.NextDestinationNode == Entity.Null)
        {
            state.AddIdleState<TrafficNoTargetTag>(GetCommandBuffer(), car, TrafficIdleState.NoTarget);
            return;
        }
        state.RemoveIdleState<TrafficNoTargetTag>(GetCommandBuffer(), car, TrafficIdleState.NoTarget);
        chunk.SetEnabled<TrafficNextTrafficNodeRequestTag>(i, true);
        if (!Entities.Has<TrafficNodeSettingsComponent>(destination.DestinationNode))
            return;

        chunk.SetEnabled<TrafficSwitchTargetNodeRequestTag>(i, false);
        var path = destination.NextGlobalPathIndex;
        var node = destination.NextDestinationNode;
        destination.PreviousNode = destination.DestinationNode;
        destination.ChangeLanePathIndex = destination.NextChangeLanePathIndex;
        entry.HeadFor(node, car, ref destination);
        chunk.Write<TrafficPathComponent>()[i].LateralOffset = 0;
        entry.Enter(graph, chunk, i, path, GetCommandBuffer());
    }
}
