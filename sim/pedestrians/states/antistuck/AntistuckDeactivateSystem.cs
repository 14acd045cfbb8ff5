/*
 * Queues the end of an escape once AntistuckDeactivateTag is enabled, which
 * AntistuckMovementSystem does when the walk is over and AntistuckTargetSystem does when it plans
 * no escape.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets pedestrians walk on once their escape from a car is over.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class AntistuckDeactivateSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<AntistuckDeactivateTag, AntistuckDestinationComponent>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
            foreach (var i in chunk)
                AntistuckUtils.RemoveAntistuck(GetCommandBuffer(), chunk.Entities[i]);
    }
}
