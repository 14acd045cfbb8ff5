using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Hybrid;

/// <summary>Tells the scene of pedestrians and cars that have reached a trigger node, and takes away those that were to go there.</summary>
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

    /// <summary>Listeners may change the world, so nothing is walked through meanwhile.</summary>
    protected override void OnUpdate()
    {
        foreach (Entity agent in arrived.ToArray())
        {
            Entity node = TellOf(agent);
            if (!Entities.Exists(agent))
                continue;
            Entities.SetEnabled<TriggerNodeTag>(agent, false);
            if (Entities.Exists(node) && Entities.TryRead(node, out TriggerNodeComponent trigger) && trigger.DestroyEntity)
                PoolEntityUtils.DestroyEntity(Entities, agent);
        }
    }

    /// <summary>By now a pedestrian has its next target already.</summary>
    Entity TellOf(Entity agent)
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
