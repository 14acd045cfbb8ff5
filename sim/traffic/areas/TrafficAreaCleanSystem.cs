namespace Streethaul.Sim.Traffic;

/// <summary>Takes cars that have left an area, or are gone, out of its queues.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficAreaCleanSystem : CleanupSystem<TrafficAreaLinked>
{
    protected override Query Choose(Query holders) => holders.Absent<TrafficAreaAlignedTag>();

    protected override void GiveBack(Entity holder, TrafficAreaLinked link)
    {
        Entity area = link.AreaEntity;
        if (!Entities.Exists(area))
            return;
        var waiting = Entities.Buffer<TrafficAreaEnterCarQueueElement>(area);
        if (waiting.Remove(new(holder)))
            GetCommandBuffer().SetEnabled<TrafficAreaUpdateLockStateTag>(area, true);
        if (!Entities.Buffer<TrafficAreaExitCarQueueElement>(area).Remove(new(holder)) || waiting.Length == 0 || link.HasOnlyPassed)
            return;
        ref var state = ref Entities.Write<TrafficAreaComponent>(area);
        if (state.SkipOrderSupported)
            state.SkippedOrderCount++;
    }
}
