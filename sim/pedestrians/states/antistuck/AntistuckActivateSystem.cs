using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Starts the escape of pedestrians whom a car touches while they walk. Those who stand are only moved by <see cref="StepAsideSystem"/>.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class AntistuckActivateSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query()
            .All<HasCollisionTag, DestinationComponent, StateComponent>()
            .None<AntistuckActivateTag, CustomLocomotionTag, CustomMovementTag, CustomRuntimeNpcTag>()
            .None<IdleTimeComponent>(); // pedestrians who rest or queue stay where they are
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<AntistuckConfigReference>().Config;
        foreach (var chunk in people)
        {
            // The avoidance systems free pedestrians who are on a detour round a car, but not those who always navigate.
            var alwaysNavigates = chunk.Has<PersistNavigationTag>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var destinations = chunk.Write<DestinationComponent>();
            var states = chunk.Read<StateComponent>();
            foreach (var i in chunk)
                if ((alwaysNavigates || !isNavigating[i]) && !states[i].IsMovementState(MovementState.Idle))
                    AntistuckUtils.ActivateAntistuck(GetCommandBuffer(), chunk.Entities[i], config, ref destinations[i]);
        }
    }
}
