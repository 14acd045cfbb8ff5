using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Closes the entry of an area while its queue is full.</summary>
[RunsIn<TrafficAreaSimulationGroup>]
public sealed class TrafficAreaLockSystem : EntitySystem
{
    Query areas = null!;

    protected override void OnCreate() => RunsOnlyWith(areas = Entities.Query()
        .All<TrafficAreaUpdateLockStateTag, TrafficAreaComponent>()
        .All<DynamicBuffer<TrafficAreaEnterCarQueueElement>, DynamicBuffer<TrafficAreaEnterNodeElement>>());

    protected override void OnUpdate()
    {
        foreach (var chunk in areas)
        {
            var states = chunk.Write<TrafficAreaComponent>();
            var requests = chunk.Enabled<TrafficAreaUpdateLockStateTag>();
            foreach (var i in chunk)
            {
                requests[i] = false;
                var isFull = chunk.Read<DynamicBuffer<TrafficAreaEnterCarQueueElement>>()[i].Length >= states[i].MaxEntryQueueCount;
                if (states[i].Locked == isFull)
                    continue;
                states[i].Locked = isFull;
                foreach (var lane in chunk.Read<DynamicBuffer<TrafficAreaEnterNodeElement>>()[i])
                    SetOpen(lane.NodeEntity, !isFull);
            }
        }
    }

    void SetOpen(Entity lane, bool isOpen)
    {
        ref var settings = ref Entities.Write<TrafficNodeSettingsComponent>(lane);
        settings.IsAvailableForSpawn = isOpen;
        settings.IsAvailableForSpawnTarget = isOpen;
        Entities.Write<TrafficNodeCapacityComponent>(lane).Capacity = isOpen ? -1 : 0;
    }
}
