/*
 * Handles the first arrival at a bench, before a seat is reserved. OnUpdate records a Receive
 * command per pedestrian, which either makes him leave the node or hands him to BenchLeader and
 * calls TakeSeat. TakeSeat books the seat and directs him to its front, where
 * ProcessEnteredEntrySeatPositionSystem takes over.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Reserves seats for pedestrians who reach a bench, and sends them to the front of their seats. Those who find it full or run from
/// danger don't stay.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class ProcessEnteredSeatNodeSystem : BeginSimulationSystemBase
{
    Query people = null!;
    float entryDistance;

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
        // Kept in a field because TakeSeat needs it when the recorded commands run.
        entryDistance = Entities.Singleton<BenchConfigReference>().Config.EntryDistance;
        foreach (var chunk in people)
            foreach (var i in chunk)
                GetCommandBuffer().Run(chunk.Entities[i], Receive);
    }

    /// <summary>Runs for one pedestrian after another, so that no two reserve the same seat.</summary>
    void Receive(EntityManager entities, Entity pedestrian)
    {
        entities.Remove<ProcessEnterSeatNodeTag>(pedestrian);
        var bench = entities.Read<DestinationComponent>(pedestrian).DestinationNode;
        // Capacity is read here and not in OnUpdate. If two pedestrians reach a bench with one
        // free place in the same update, the second sees it taken and leaves.
        if (!entities.TryRead(bench, out NodeSeatSettingsComponent settings) || !entities.Read<NodeCapacityComponent>(bench).IsAvailable
            || !entities.Read<NextStateComponent>(pedestrian).CanSwitchState(ActionState.Sitting)
            || entities.IsEnabled<ScaryRunningTag>(pedestrian))
            Leader.LeaveNode(entities, pedestrian);
        else if (Leader.HandOver(entities, pedestrian, BenchLeader.Instance))
            TakeSeat(entities, pedestrian, bench, settings);
    }

    void TakeSeat(EntityManager entities, Entity pedestrian, Entity bench, in NodeSeatSettingsComponent settings)
    {
        ref var capacity = ref entities.Write<NodeCapacityComponent>(bench);
        capacity = capacity.Enter();
        BenchUtils.EnterAnySeat(entities, bench, pedestrian, out var seat);
        var entry = BenchUtils.GetEnterPosition(seat, settings);
        // This component takes him out of this system's query, so his next arrival counts as
        // reaching the seat.
        entities.Add(pedestrian, new SeatSlotLinkedComponent { SeatEntity = bench, SeatIndex = seat, EnterSeatPosition = entry });
        ref var destination = ref entities.Write<DestinationComponent>(pedestrian);
        // Only the position changes. DestinationNode stays the bench, by which SitDown finds the
        // seat settings and BenchLeader.SendAway sees whether he still wants to sit there.
        destination.Value = entry;
        destination.SetCustomAchieveDistance(entryDistance);
        entities.TryToSetNextState(pedestrian, ActionState.MovingToNextTargetPoint);
        entities.SetEnabled<HasTargetTag>(pedestrian, true);
    }
}
