using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Hybrid;

/// <summary>Raises an event for each pedestrian or car that has reached a trigger node, and removes it if the node says so.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class TriggerNodeSystem : SimpleSystemBase
{
    TriggerNodeService triggerNodeService = null!;
    Query arrived = null!;

    public void Initialize(TriggerNodeService service) => triggerNodeService = service;

    protected override void OnCreate()
    {
        arrived = Entities.Query().All<TriggerNodeTag>();
        RunsOnlyWith(arrived);
    }

    /// <summary>Works on a copy of the list, because listeners may create or remove entities.</summary>
    protected override void OnUpdate()
    {
        foreach (var agent in arrived.ToArray())
        {
            var node = RaiseEvent(agent);
            if (!Entities.Exists(agent))
                continue;
            Entities.SetEnabled<TriggerNodeTag>(agent, false);
            if (Entities.Exists(node) && Entities.TryRead(node, out TriggerNodeComponent trigger) && trigger.DestroyEntity)
                PoolEntityUtils.DestroyEntity(Entities, agent);
        }
    }

    /// <summary>Returns the node. For a pedestrian, this is the previous destination, because he has already got the next one.</summary>
    Entity RaiseEvent(Entity agent)
    {
        if (Entities.TryRead(agent, out DestinationComponent walk))
        {
            triggerNodeService.RaiseEvent(agent, walk.PreviuosDestinationNode, TriggerNodeType.Pedestrian);
            return walk.PreviuosDestinationNode;
        }
        if (!Entities.TryRead(agent, out TrafficDestinationComponent drive))
            return Entity.Null;
        triggerNodeService.RaiseEvent(agent, drive.CurrentNode, TriggerNodeType.Traffic);
        return drive.CurrentNode;
    }
}
