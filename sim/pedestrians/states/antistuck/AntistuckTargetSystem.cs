namespace Streethaul.Sim.Pedestrians;

/// <summary>Plans a few steps straight away from the car.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class AntistuckTargetSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AntistuckActivateTag, AntistuckDestinationComponent, StateComponent, NextStateComponent>().All<CollisionComponent, LocalTransform>()
            .Off<AntistuckDeactivateTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        float offset = Entities.Singleton<AntistuckConfigReference>().Config.TargetPointOffset;
        foreach (var chunk in people)
        {
            var states = chunk.Read<StateComponent>();
            var requests = chunk.Read<NextStateComponent>();
            var collisions = chunk.Read<CollisionComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var escapes = chunk.Write<AntistuckDestinationComponent>();
            var isPlanned = chunk.Enabled<AntistuckActivateTag>();
            var isOver = chunk.Enabled<AntistuckDeactivateTag>();
            foreach (int i in chunk)
            {
                var way = (transforms[i].Position - collisions[i].CollidablePosition).Flat().Normalized();
                // Nobody gets clear who stands exactly in the car's middle, or who is about to do something else.
                if (way == Vector3.Zero || requests[i].HasNextState || states[i].ActionState is ActionState.Default or ActionState.Idle)
                {
                    isOver[i] = true;
                    continue;
                }
                escapes[i] = new AntistuckDestinationComponent
                {
                    ActivateTimestamp = (float)World.Time.ElapsedTime,
                    Destination = (transforms[i].Position + way * offset).Flat(),
                    DstDirection = way,
                    DstRotation = Rotations.Look(way),
                    PreviousActionState = states[i].ActionState,
                    PreviousFlags = states[i].AdditiveStateFlags,
                };
                isPlanned[i] = false;
            }
        }
    }
}
