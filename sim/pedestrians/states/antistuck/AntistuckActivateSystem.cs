using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Notices people whom a car touches.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class AntistuckActivateSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query()
            .All<HasCollisionTag, DestinationComponent>()
            .None<AntistuckActivateTag, CustomLocomotionTag, CustomMovementTag, CustomRuntimeNpcTag>()
            .None<IdleTimeComponent>(); // whoever rests or queues stays
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<AntistuckConfigReference>().Config;
        foreach (var chunk in people)
        {
            // Whoever is on his way round a car is freed by those who lead him. Nobody does that for people who always follow paths.
            bool alwaysNavigates = chunk.Has<PersistNavigationTag>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var destinations = chunk.Write<DestinationComponent>();
            foreach (int i in chunk)
                if (alwaysNavigates || !isNavigating[i])
                    AntistuckUtils.ActivateAntistuck(GetCommandBuffer(), chunk.Entities[i], config, ref destinations[i]);
        }
    }
}
