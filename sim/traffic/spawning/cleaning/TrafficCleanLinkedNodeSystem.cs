using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Gives back the parking place or stop that a car held when it was removed. What is left of the car then goes as well.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficCleanLinkedNodeSystem : CleanupSystem<TrafficNodeLinkedComponent>
{
    protected override Query Choose(Query holders) => holders.Absent<TrafficTag>();

    protected override void GiveBack(Entity holder, TrafficNodeLinkedComponent link)
    {
        if (Entities.Has<TrafficNodeCapacityComponent>(link.LinkedPlace))
            Entities.Write<TrafficNodeCapacityComponent>(link.LinkedPlace).UnlinkNode();
    }
}
