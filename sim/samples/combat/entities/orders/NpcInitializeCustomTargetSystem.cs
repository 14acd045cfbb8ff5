using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Has the way planned for characters who were sent somewhere. Whoever still waits for another way comes later.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class NpcInitializeCustomTargetSystem : BeginSimulationSystemBase
{
    /// <summary>Square metres.</summary>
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
            var asks = chunk.Enabled<UpdateNavTargetTag>();
            foreach (int i in chunk)
            {
                GetCommandBuffer().Remove<NpcInitializeCustomDestinationTag>(chunk.Entities[i]);
                if (Vector3.DistanceSquared(agents[i].PathEndPosition, orders[i].Destination) < SamePlaceSq)
                    continue;
                agents[i].PathEndPosition = orders[i].Destination;
                asks[i] = true;
            }
        }
    }
}
