namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Gives a seat to whoever has come to a bench, and sends him to the place before it. If the bench is full he turns back.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class ProcessEnteredSeatNodeSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query()
            .All<ProcessEnterSeatNodeTag, DestinationComponent, NextStateComponent>()
            .Absent<SeatSlotLinkedComponent>();
        RunsOnlyWith(people);
        RunsOnlyWith<BenchConfigReference>();
    }

    protected override void OnUpdate()
    {
        float entryDistance = Entities.Singleton<BenchConfigReference>().Config.EntryDistance;
        foreach (Chunk chunk in people)
        {
            var destinations = chunk.Write<DestinationComponent>();
            foreach (int i in chunk)
            {
                Entity pedestrian = chunk.Entities[i];
                if (!TakeSeat(pedestrian, ref destinations[i], ref chunk.Write<NextStateComponent>()[i], entryDistance))
                    destinations[i] = destinations[i].SwapBack();
                GetCommandBuffer().SetEnabled<HasTargetTag>(pedestrian, true);
                GetCommandBuffer().Remove<ProcessEnterSeatNodeTag>(pedestrian);
            }
        }
    }

    bool TakeSeat(Entity pedestrian, ref DestinationComponent destination, ref NextStateComponent next, float entryDistance)
    {
        Entity bench = destination.DestinationNode;
        if (!Entities.TryRead(bench, out NodeSeatSettingsComponent settings) || !next.CanSwitchState(ActionState.Sitting))
            return false;
        ref NodeCapacityComponent capacity = ref Entities.Write<NodeCapacityComponent>(bench);
        if (!capacity.IsAvailable)
            return false;
        capacity = capacity.Enter();
        next.TryToSetNextState(ActionState.MovingToNextTargetPoint);
        BenchUtils.EnterAnySeat(Entities, bench, pedestrian, out int seat);
        destination.Value = BenchUtils.GetEnterPosition(seat, settings);
        destination.SetCustomAchieveDistance(entryDistance);
        GetCommandBuffer().Add(pedestrian, new SeatSlotLinkedComponent
        {
            SeatEntity = bench,
            SeatIndex = seat,
            EnterSeatPosition = destination.Value,
        });
        return true;
    }
}
