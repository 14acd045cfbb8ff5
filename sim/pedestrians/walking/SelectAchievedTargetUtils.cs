using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>What nodes do with those who reach them. Main thread only.</summary>
public readonly struct SelectAchievedTargetUtils(EntityManager entities, EntityCommandBuffer commands, float timestamp)
{
    readonly PedestrianGeneralSettingsData features = entities.Singleton<PedestrianGeneralSettingsReference>().Config;

    public DestinationConfig Config { get; } = entities.Singleton<DestinationConfigReference>().Config;

    /// <summary>Whether the pedestrian walks on. A node that is gone sends him back to where he came from.</summary>
    public bool ProcessAchievedTarget(
        Entity pedestrian,
        ref DestinationComponent destination,
        ref NextStateComponent next,
        Vector3 position,
        PedestrianGroupType allowedGroups)
    {
        if (!entities.TryRead(destination.DestinationNode, out NodeSettingsComponent node))
        {
            destination = destination.SwapBack();
            return true;
        }
        if (Stops(pedestrian, node.NodeType))
            return false;
        // Somebody who finds a bench that doesn't work must get away from it, even by ways that are not his.
        if (node.NodeType == PedestrianNodeType.Sit)
            allowedGroups = PedestrianGroupComponent.All;
        ProcessDefaultNodeSystem.Process(entities, Config, timestamp, pedestrian, ref destination, ref next, position, allowedGroups);
        return true;
    }

    /// <summary>Hands the pedestrian over to whoever sees to nodes of this kind.</summary>
    public bool Stops(Entity pedestrian, PedestrianNodeType type)
    {
        switch (type)
        {
            case PedestrianNodeType.Default or PedestrianNodeType.TalkArea:
                return false;
            case PedestrianNodeType.Trigger or PedestrianNodeType.TriggerAndDestroy:
                if (entities.Has<TriggerNodeTag>(pedestrian))
                    commands.SetEnabled<TriggerNodeTag>(pedestrian, true);
                return false;
            case PedestrianNodeType.Sit:
                return AddIf<ProcessEnterSeatNodeTag>(features.BenchSystemSupport, pedestrian);
            case PedestrianNodeType.CarParking:
                return AddIf<ProcessEnterCarParkingNodeTag>(features.ParkingSupport, pedestrian);
            case PedestrianNodeType.TrafficPublicStopStation:
                return AddIf<ProcessEnterTrafficStationNodeTag>(features.TrafficPublicSupport, pedestrian);
            case PedestrianNodeType.TrafficPublicEntry:
                return AddIf<ProcessEnterTrafficEntryNodeTag>(true, pedestrian);
            case PedestrianNodeType.House:
                PoolEntityUtils.DestroyEntity(commands, pedestrian);
                return true;
            case PedestrianNodeType.Idle:
                commands.Run(pedestrian, RestLeader.Begin);
                return true;
            case PedestrianNodeType.CrosswalkNode:
                return true;
            default:
                Log.Error(
                    $"Whoever reaches a pedestrian node of the kind {type} stays there for good, because nothing here says what people do at it.");
                return true;
        }
    }

    bool AddIf<T>(bool isSupported, Entity pedestrian)
    {
        if (isSupported)
            commands.Add<T>(pedestrian);
        return isSupported;
    }
}
