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
            .None<AntistuckActivateTag, EnabledNavigationTag, CustomLocomotionTag, CustomMovementTag>().None<CustomRuntimeNpcTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<AntistuckConfigReference>().Config;
        foreach (var chunk in people)
        {
            var destinations = chunk.Write<DestinationComponent>();
            foreach (int i in chunk) AntistuckUtils.ActivateAntistuck(GetCommandBuffer(), chunk.Entities[i], config, ref destinations[i]);
        }
    }
}
