/*
 * Turns the arrival in front of a reserved seat into the start of sitting. OnUpdate records one
 * SitDown command per matching pedestrian, and SitDown checks his situation again when it runs. It
 * then either sends him away through BenchLeader or fills in the seat's place and adds the
 * components with which BenchStateSystem continues.
 */
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Makes pedestrians sit down when they reach the place in front of their seat, unless they run from danger.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class ProcessEnteredEntrySeatPositionSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // ProcessEnterSeatNodeTag together with a reserved seat means arrival at the seat. Without
        // one it means arrival at the bench, which ProcessEnteredSeatNodeSystem handles.
        people = Entities.Query()
            .All<ProcessEnterSeatNodeTag, SeatSlotLinkedComponent, DestinationComponent, AnimationStateComponent>()
            .All<NextStateComponent>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
            foreach (var i in chunk)
                GetCommandBuffer().Run(chunk.Entities[i], SitDown);
    }

    static void SitDown(EntityManager entities, Entity pedestrian)
    {
        // The pedestrian may have lost his seat or got another leader since the command was recorded.
        if (!entities.TryRead(pedestrian, out SeatSlotLinkedComponent seat) || entities.IsEnabled<CustomMovementTag>(pedestrian))
            return;
        entities.Remove<ProcessEnterSeatNodeTag>(pedestrian);
        // The state change comes last in the condition, so it isn't attempted for someone who is
        // refused for another reason.
        if (!entities.TryRead(entities.Read<DestinationComponent>(pedestrian).DestinationNode, out NodeSeatSettingsComponent bench)
            || entities.IsEnabled<ScaryRunningTag>(pedestrian)
            || !entities.TryToSetNextState(pedestrian, ActionState.Sitting))
        {
            BenchLeader.SendAway(entities, pedestrian);
            return;
        }
        seat.SeatPosition = BenchUtils.GetSeatPosition(seat.SeatIndex, bench);
        seat.SeatRotation = bench.InitialRotation;
        // The seat was read as a copy, so its new position and rotation have to be written back.
        entities.Write<SeatSlotLinkedComponent>(pedestrian) = seat;
        entities.Write<DestinationComponent>(pedestrian).Value = seat.SeatPosition;
        entities.Write<AnimationStateComponent>(pedestrian).NewAnimationState = AnimationState.StandToSit;
        BenchStateExtension.AddBenchStateComponents(entities, pedestrian);
        AnimatorStateExtension.AddCustomAnimatorState(entities, pedestrian, customMovement: true);
    }
}
