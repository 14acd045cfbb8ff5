/*
 * Takes over from a detour round a car when the pedestrian touches one. AntistuckActivateSystem
 * passes over pedestrians who are navigating, unless they always navigate, so those are started
 * here. The escape is only queued in the command buffer, while navigation is switched off at once.
 */
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Starts the escape of pedestrians whom a car touches while they are on a detour round a car.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class AntistuckActivateLocalAvoidanceSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<HasCollisionTag, LocalAvoidanceAgentTag, DestinationComponent, EnabledNavigationTag>()
            .None<AntistuckDestinationComponent, CustomMovementTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<AntistuckConfigReference>().Config;
        foreach (var chunk in people)
        {
            var destinations = chunk.Write<DestinationComponent>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var asks = chunk.Enabled<UpdateNavTargetTag>();
            foreach (var i in chunk)
            {
                AntistuckUtils.ActivateAntistuck(GetCommandBuffer(), chunk.Entities[i], config, ref destinations[i]);
                // Navigation ends even if escapes are disabled and the call above has only swapped
                // the destination back.
                isNavigating[i] = false;
                if (asks[i])
                    asks[i] = false;
            }
        }
    }
}
