namespace Streethaul.Sim.Traffic;

/// <summary>Takes cars that have left an area, or are gone, out of its queues.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficAreaCleanSystem : BeginSimulationSystemBase
{
    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(cars = Entities.Query().All<TrafficAreaLinked>().Absent<TrafficAreaAlignedTag>());
    }

    protected override void OnUpdate()
    {
        var commands = GetCommandBuffer();
        foreach (var chunk in cars)
            foreach (int i in chunk)
            {
                Entity car = chunk.Entities[i];
                var link = chunk.Read<TrafficAreaLinked>()[i];
                commands.Remove<TrafficAreaLinked>(car);
                if (Entities.Exists(link.AreaEntity)) TakeOut(commands, link, car);
            }
    }

    void TakeOut(EntityCommandBuffer commands, TrafficAreaLinked link, Entity car)
    {
        Entity area = link.AreaEntity;
        var waiting = Entities.Buffer<TrafficAreaEnterCarQueueElement>(area);
        if (waiting.Remove(new(car))) commands.SetEnabled<TrafficAreaUpdateLockStateTag>(area, true);
        if (!Entities.Buffer<TrafficAreaExitCarQueueElement>(area).Remove(new(car)) || waiting.Length == 0 || link.HasOnlyPassed) return;
        ref var state = ref Entities.Write<TrafficAreaComponent>(area);
        if (state.SkipOrderSupported) state.SkippedOrderCount++;
    }
}
