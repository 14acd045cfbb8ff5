using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets those sit down who have come to the place before their seat.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class ProcessEnteredEntrySeatPositionSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query()
            .All<ProcessEnterSeatNodeTag, SeatSlotLinkedComponent, DestinationComponent, AnimationStateComponent>()
            .All<NextStateComponent>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (Chunk chunk in people)
        {
            var destinations = chunk.Write<DestinationComponent>();
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            foreach (int i in chunk)
            {
                Entity pedestrian = chunk.Entities[i];
                bool hasBench = Entities.TryRead(destinations[i].DestinationNode, out NodeSeatSettingsComponent bench);
                if (hasBench && seats[i].SitState != SitState.MovingToEnter)
                    continue;
                GetCommandBuffer().Remove<ProcessEnterSeatNodeTag>(pedestrian);
                if (!hasBench || !chunk.Write<NextStateComponent>()[i].TryToSetNextState(ActionState.Sitting))
                {
                    destinations[i] = destinations[i].SwapBack();
                    continue;
                }
                seats[i].SeatPosition = BenchUtils.GetSeatPosition(seats[i].SeatIndex, bench);
                seats[i].SeatRotation = bench.InitialRotation;
                destinations[i].Value = seats[i].SeatPosition;
                BenchStateExtension.AddBenchStateComponents(GetCommandBuffer(), pedestrian);
                AnimatorStateExtension.AddCustomAnimatorState(GetCommandBuffer(), pedestrian, ref chunk.Write<AnimationStateComponent>()[i],
                    AnimationState.StandToSit, customMovement: true);
            }
        }
    }
}
