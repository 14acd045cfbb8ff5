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
                Entity car = chunk.Entities[i], area = chunk.Read<TrafficAreaLinked>()[i].AreaEntity;
                commands.Remove<TrafficAreaLinked>(car);
                if (Entities.Exists(area)) TakeOut(commands, area, car);
            }
    }

    void TakeOut(EntityCommandBuffer commands, Entity area, Entity car)
    {
        var waiting = Entities.Buffer<TrafficAreaEnterCarQueueElement>(area);
        if (waiting.Remove(new(car))) commands.SetEnabled<TrafficAreaUpdateLockStateTag>(area, true);
        if (!Entities.Buffer<TrafficAreaExitCarQueueElement>(area).Remove(new(car)) || waiting.Length == 0) return;
        ref var state = ref Entities.Write<TrafficAreaComponent>(area);
        if (state.SkipOrderSupported) state.SkippedOrderCount++;
    }
}
