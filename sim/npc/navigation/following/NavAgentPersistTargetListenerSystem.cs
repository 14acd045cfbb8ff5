/*
 * Compares each pedestrian's destination node with the one last requested, and enables
 * UpdateNavTargetTag when they differ.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Npc;

/// <summary>Requests a path to every new node for pedestrians who always walk planned paths.</summary>
[CreatedOnRequest]
[RunsIn<NavSimulationGroup>]
public sealed class NavAgentPersistTargetListenerSystem : EntitySystem, IChunkJob
{
    Query agents = null!;

    protected override void OnCreate()
    {
        // A node that changes while a request is pending isn't lost: it still differs from
        // CurrentEntity once the tag is off again.
        agents = Entities.Query()
            .All<PersistNavigationTag, PersistNavigationComponent, NavAgentTag>().All<NavAgentComponent, DestinationComponent>()
            .Off<UpdateNavTargetTag>()
            .None<CustomMovementTag, IdleTag>();
        RunsOnlyWith(agents);
    }

    protected override void OnUpdate() => agents.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<DestinationComponent>();
        var requested = chunk.Write<PersistNavigationComponent>();
        var navigations = chunk.Write<NavAgentComponent>();
        var asks = chunk.Enabled<UpdateNavTargetTag>();
        foreach (var i in chunk)
        {
            if (requested[i].CurrentEntity == destinations[i].DestinationNode)
                continue;
            // Remembering the node here limits it to one request, not one in every frame.
            requested[i].CurrentEntity = destinations[i].DestinationNode;
            // UpdateNavAgentTargetSystem reads the end from here when it handles the tag.
            navigations[i].PathEndPosition = destinations[i].Value;
            asks[i] = true;
        }
    }
}
