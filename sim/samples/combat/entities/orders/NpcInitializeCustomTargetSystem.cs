using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Requests routes for characters that were sent somewhere. If another route is still being planned for a character, the request waits
/// until that is done.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class NpcInitializeCustomTargetSystem : BeginSimulationSystemBase
{
    /// <summary>Destinations nearer to each other than this count as the same. Squared distance in square metres.</summary>
    const float SamePlaceSq = 0.1f;

    Query sent = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        sent = Entities.Query()
            .All<NpcInitializeCustomDestinationTag, NavAgentComponent, NpcCustomDestinationComponent>()
            .Present<UpdateNavTargetTag>()
            .None<PathPlanning>();
        RunsOnlyWith(sent);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sent)
        {
            var agents = chunk.Write<NavAgentComponent>();
            var orders = chunk.Read<NpcCustomDestinationComponent>();
            var isRequested = chunk.Enabled<UpdateNavTargetTag>();
            foreach (var i in chunk)
            {
                GetCommandBuffer().Remove<NpcInitializeCustomDestinationTag>(chunk.Entities[i]);
                if (Vector3.DistanceSquared(agents[i].PathEndPosition, orders[i].Destination) < SamePlaceSq)
                    continue;
                agents[i].PathEndPosition = orders[i].Destination;
                isRequested[i] = true;
            }
        }
    }
}
