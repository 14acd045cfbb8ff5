/*
 * Carries out what a vehicle does at the node it has reached. ProcessAchievedTarget chooses by the
 * node's type, then informs an area node, and finally requests the next path unless the vehicle is
 * to be destroyed. Park and Stop first ask MayEnter whether there is a place, and share Align for
 * exact positioning. Changes through the EntityManager hold at once, while those in the command
 * buffer follow later, and Stop depends on that order.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

// Handles vehicles that reach a traffic node.
public static partial class TrafficTargetUtils
{
    /// <summary>Makes the vehicle do what its current node is for, such as park, and requests its next path.</summary>
    /// <param name="lockAligment">Whether the vehicle is not to be moved exactly onto a stop.</param>
    public static void ProcessAchievedTarget(
        EntityManager entities,
        EntityCommandBuffer commands,
        Entity vehicle,
        in TrafficDestinationComponent destination,
        ref TrafficStateComponent state,
        TrafficParkingConfig parkingConfig,
        bool lockAligment)
    {
        var node = destination.CurrentNode;
        // Without a traffic node at the end of the path there is nothing to do but go on to the
        // next path.
        if (destination.PathConnectionType != PathConnectionType.TrafficNode || node == Entity.Null)
        {
            entities.SetEnabled<TrafficSwitchTargetNodeRequestTag>(vehicle, true);
            return;
        }

        var type = entities.Read<TrafficNodeSettingsComponent>(node).TrafficNodeType;
        switch (type)
        {
            case TrafficNodeType.Parking:
                Park(entities, commands, vehicle, node, ref state, parkingConfig);
                break;
            case TrafficNodeType.TrafficPublicStop:
                Stop(entities, commands, vehicle, node, parkingConfig.AligmentAtNode && !lockAligment);
                break;
            case TrafficNodeType.DestroyVehicle:
                commands.SetEnabled<PooledEventTag>(vehicle, true);
                break;
            case TrafficNodeType.Idle:
                commands.Add<TrafficIdleNodeProcessComponent>(vehicle);
                break;
            // Nodes at which vehicles leave the junction have no trigger.
            case TrafficNodeType.TriggerLight when entities.Has<LightTrigger>(node):
                // The light's node gets the vehicle that triggered it. A TriggerLight node without
                // LightTrigger matches no case, so the vehicle just drives on.
                commands.SetEnabled<LightTriggerEnabledTag>(node, true);
                commands.Set(node, new LightTriggerBinding { TriggerEntity = vehicle });
                break;
            // Both types are treated alike here: the vehicle is only marked, and still gets its
            // request for the next path.
            case TrafficNodeType.Trigger or TrafficNodeType.TriggerAndDestroy:
                commands.SetEnabled<TriggerNodeTag>(vehicle, true);
                break;
        }
        // Separate from the switch, because a node of any type can also belong to an area.
        if (entities.Has<TrafficAreaNode>(node))
        {
            commands.Set(node, new TrafficAreaEntryNodeComponent { TrafficEntity = vehicle });
            commands.SetEnabled<TrafficAreaProcessEnteredNodeTag>(node, true);
        }
        // Also reached when Park or Stop turned the vehicle away, so a full place doesn't hold it
        // up.
        if (type != TrafficNodeType.DestroyVehicle)
            entities.SetEnabled<TrafficSwitchTargetNodeRequestTag>(vehicle, true);
    }

    static void Park(
        EntityManager entities,
        EntityCommandBuffer commands,
        Entity vehicle,
        Entity node,
        ref TrafficStateComponent state,
        TrafficParkingConfig config)
    {
        // A vehicle that finds no place gets no idle state.
        if (!MayEnter(entities, vehicle, node, out var holdsPlace))
            return;
        state.AddIdleState(entities, vehicle, TrafficIdleState.Parking);
        // With alignment, the vehicle isn't marked as having entered here, unlike in Stop, which
        // marks it in both cases.
        if (config.AligmentAtNode)
            Align(entities, commands, vehicle, holdsPlace);
        else
            entities.SetEnabled<TrafficEnteredTriggerNodeTag>(vehicle, true);
    }

    static void Stop(EntityManager entities, EntityCommandBuffer commands, Entity vehicle, Entity node, bool aligns)
    {
        if (!MayEnter(entities, vehicle, node, out var holdsPlace))
            return;
        entities.SetEnabled<TrafficEnteredTriggerNodeTag>(vehicle, true);
        if (!aligns)
            return;
        Align(entities, commands, vehicle, holdsPlace);
        // The vehicle enters the stop later in this frame, which disables its request. Without a new one, it wouldn't reserve the stop.
        if (!holdsPlace)
            commands.SetEnabled<TrafficEnteringTriggerNodeTag>(vehicle, true);
    }

    static void Align(EntityManager entities, EntityCommandBuffer commands, Entity vehicle, bool holdsPlace)
    {
        // A vehicle that already holds the place doesn't need to ask for it again.
        if (!holdsPlace)
            entities.SetEnabled<TrafficEnteringTriggerNodeTag>(vehicle, true);
        commands.Add<TrafficAccurateAligmentCustomMovementTag>(vehicle);
    }

    static bool MayEnter(EntityManager entities, Entity vehicle, Entity node, out bool holdsPlace)
    {
        var places = entities.Read<TrafficNodeCapacityComponent>(node);
        holdsPlace = places.CarEntity == vehicle;
        // The holder may enter even though HasCar is true or Capacity is 0. Any other vehicle
        // needs a free place: with Capacity 1 and HasCar true it is refused.
        return holdsPlace || places is { Capacity: > 0, HasCar: false };
    }
}
