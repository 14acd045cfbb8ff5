using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>A zone beside the rails in which trains stop. A <see cref="TrainBehaviourBase"/> decides when the stop begins.</summary>
public sealed class TrainStation : SceneComponent
{
    /// <summary>The traffic node that the train reserves, and at which pedestrians wait.</summary>
    public EntityWeakRef trainStationNode = new();

    /// <summary>The train that stands here; Null while the station is free.</summary>
    public Entity trainEntity;

    /// <summary>Raised when the train may drive on.</summary>
    public event Action<TrainStation>? TrainCompleted;

    EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    /// <summary>Makes the train stand and open its doors, and tells the pedestrians who wait.</summary>
    public void Activate(IHybridEntityRef trainEntityRef)
    {
        trainEntity = trainEntityRef.RelatedEntity;
        var node = trainStationNode.Entity;
        if (!EntityManager.Has<TrafficNodeCapacityComponent>(node))
        {
            Log.Info(
                $"TrainStation '{Object.Name}'. Entity is null, make sure that all scene entities are loaded & appropriate entity is assigned");
            return;
        }
        var commands = new EntityCommandBuffer(EntityManager);
        EntityManager.Write<TrafficNodeCapacityComponent>(node).LinkNode(trainEntity);
        commands.Add(trainEntity, new TrafficNodeLinkedComponent { LinkedPlace = node });
        TrafficProcessEntereredTriggerTrafficNodeSystem.StartStop(EntityManager, commands, trainEntity, node,
            ref EntityManager.Write<TrafficStateComponent>(trainEntity));
        commands.Playback();
        Enabled = true;
    }

    public void Deactivate()
    {
        Enabled = false;
        trainEntity = Entity.Null;
    }

    protected override void Wake()
    {
        trainStationNode.SubscribeBinding();
        Enabled = false;
    }

    protected override void EachFrame()
    {
        if (trainEntity == Entity.Null || EntityManager.Has<TrafficPublicIdleComponent>(trainEntity))
            return;
        Enabled = false;
        TrainCompleted?.Invoke(this);
    }

    protected override void Removed() => trainStationNode.UnsubscribeBinding();
}
