using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Reports that a pedestrian was in a trigger area.</summary>
public readonly record struct AreaTriggerInfo(Entity NpcEntity, Vector3 TriggerPosition, TriggerAreaType TriggerAreaType);

/// <summary>Applies the effect of trigger areas to the pedestrians who were found in them in the last frame.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class AreaTriggerPlaybackSystem : EventConsumerSystemBase<AreaTriggerInfo>
{
    EntityCommandBuffer Commands => World.GetOrCreate<BeginSimulation>().Commands;

    protected override void Consume(ParallelList<AreaTriggerInfo> events)
    {
        var config = Entities.Singleton<TriggerConfigReference>().Config;
        foreach (ref var hit in events)
            if (Entities.Has<TriggerConsumerTag>(hit.NpcEntity))
                AreaTriggerUtils.AddTrigger(Commands, config, hit.NpcEntity, hit);
    }
}
