using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Starts what pedestrians do at the node they have reached. For the main thread only.</summary>
public readonly struct SelectAchievedTargetUtils(EntityManager entities, EntityCommandBuffer commands, float timestamp)
{
    readonly PedestrianGeneralSettingsData features = entities.Singleton<PedestrianGeneralSettingsReference>().Config;

    public DestinationConfig Config { get; } = entities.Singleton<DestinationConfigReference>().Config;

    /// <summary>Returns whether the pedestrian walks on. If the node no longer exists, he turns back.</summary>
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
        // If benches are disabled, the pedestrian has to leave the bench's node, even over nodes that don't allow his group.
        if (node.NodeType == PedestrianNodeType.Sit)
            allowedGroups = PedestrianGroupComponent.All;
        ProcessDefaultNodeSystem.Process(entities, Config, timestamp, pedestrian, ref destination, ref next, position, allowedGroups);
        return true;
    }

    /// <summary>
    /// Marks the pedestrian for the system that handles this type of node, or removes him at a house. Returns false if he needn't stop
    /// there.
    /// </summary>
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
                    $"Pedestrians who reach a node of type {type} stay there for good, because no system handles this type.");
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
