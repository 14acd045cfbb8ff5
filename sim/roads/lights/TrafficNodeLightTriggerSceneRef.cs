using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Roads;

/// <summary>Lets a passing scene object, such as a train, request green at a node whose light waits for vehicles.</summary>
public sealed class TrafficNodeLightTriggerSceneRef : SceneComponent
{
    public EntityWeakRef trafficNodeSceneRef = new();

    public EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    protected override void TurnedOn() => trafficNodeSceneRef.SubscribeBinding();
    protected override void TurnedOff() => trafficNodeSceneRef.UnsubscribeBinding();

    /// <summary>Replaces an earlier request. Does nothing while the node isn't loaded.</summary>
    public void AddEntity(IHybridEntityRef entityRef)
    {
        var node = trafficNodeSceneRef.Entity;
        if (!EntityManager.Has<LightTriggerBinding>(node))
            return;
        EntityManager.SetEnabled<LightTriggerEnabledTag>(node, true);
        EntityManager.Write<LightTriggerBinding>(node).TriggerEntity = entityRef.RelatedEntity;
    }
}
