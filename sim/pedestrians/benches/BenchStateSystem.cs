/*
 * Drives the rest on a bench as a state machine kept in SeatSlotLinkedComponent.SitState. OnUpdate
 * refreshes the config and the time, then GoOn takes a pedestrian at most one state further per
 * update. Move disables SeatAchievedTargetTag while he moves to or from the seat, which drops him
 * from the query until the tag is enabled again. The last state has BenchLeader let him go.
 */
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Steps pedestrians through a rest on a bench: sit down, sit for a while, get up, walk on. Other systems move and animate them.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
public sealed class BenchStateSystem : BeginSimulationSystemBase
{
    Query people = null!;
    BenchConfig config = null!;
    float now;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query()
            .All<SeatAchievedTargetTag, StateComponent, DestinationComponent, NextStateComponent>()
            .All<SeatSlotLinkedComponent, AnimationStateComponent>();
        RunsOnlyWith(people);
        RunsOnlyWith<BenchConfigReference>();
    }

    protected override void OnUpdate()
    {
        config = Entities.Singleton<BenchConfigReference>().Config;
        now = (float)World.Time.ElapsedTime;
        foreach (var chunk in people)
        {
            var seats = chunk.Write<SeatSlotLinkedComponent>();
            foreach (var i in chunk)
                GoOn(chunk, i, ref seats[i]);
        }
    }

    void GoOn(Chunk chunk, int i, ref SeatSlotLinkedComponent seat)
    {
        var pedestrian = chunk.Entities[i];
        ref var animation = ref chunk.Write<AnimationStateComponent>()[i].NewAnimationState;
        switch (seat.SitState)
        {
            case SitState.MovingToEnter:
                // Set before the movement starts, so when the query matches him again, SittingIn
                // means that he has arrived on the seat.
                seat.SitState = SitState.SittingIn;
                Move(pedestrian);
                break;

            case SitState.SittingIn:
                seat.SitState = SitState.Sitting;
                // The end of the rest is fixed once. If now is 100 and the random value is 12, he
                // gets up in the first update at or after 112, unless his action state changes
                // earlier.
                seat.DeactivateTimestamp =
                    now + VantrelMathematicsExtension.GetRandomValue(config.MinIdleTime, config.MaxIdleTime, now, pedestrian.Index);
                animation = AnimationState.SittingIdle;
                GetCommandBuffer().SetEnabled<BenchCustomMovementTag>(pedestrian, true);
                break;

            // Another system may end the sitting early by changing the action state.
            case SitState.Sitting when now >= seat.DeactivateTimestamp
                || chunk.Read<StateComponent>()[i].ActionState != ActionState.Sitting:
                seat.SitState = SitState.SittingOut;
                animation = AnimationState.SitToStand;
                GetCommandBuffer().SetEnabled<UpdateCustomAnimationTag>(pedestrian, true);
                Move(pedestrian);
                break;

            case SitState.SittingOut:
                seat.SitState = SitState.IdleAfterAchievedExit;
                // The field that timed the sitting now times the pause after getting up.
                seat.DeactivateTimestamp = now + config.ExitIdleDuration;
                GetCommandBuffer().SetEnabled<BenchWaitForExitTag>(pedestrian, true);
                break;

            // If either condition fails, no case matches and he is checked again in the next
            // update.
            case SitState.IdleAfterAchievedExit when now >= seat.DeactivateTimestamp && seat.Exited:
                GetCommandBuffer().LetGo(pedestrian, BenchLeader.Instance);
                break;
        }
    }

    /// <summary>Starts the movement to or from the seat. This system skips the pedestrian until he arrives.</summary>
    void Move(Entity pedestrian)
    {
        GetCommandBuffer().SetEnabled<BenchCustomMovementTag>(pedestrian, true);
        // Disabled rather than removed, because BenchLeader takes the tag's presence as the sign
        // that he has begun to sit down.
        GetCommandBuffer().SetEnabled<SeatAchievedTargetTag>(pedestrian, false);
    }
}
