using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads;

/// <summary>Reserves and releases the places of parking nodes and stops.</summary>
public static class TrafficNodeCapacityUtils
{
    /// <summary>
    /// Reserves a place. Returns false if the node has no free place or no limit, unless the car has already reserved a place there.
    /// </summary>
    public static bool LinkNode(this ref TrafficNodeCapacityComponent capacity, Entity carEntity)
    {
        if (capacity.Capacity < 1)
            return capacity.AlreadyLinked(carEntity);
        capacity.Capacity--;
        capacity.CarEntity = carEntity;
        return true;
    }

    public static bool AlreadyLinked(this in TrafficNodeCapacityComponent capacity, Entity carEntity) => capacity.CarEntity == carEntity;

    public static bool CanLinkNode(this in TrafficNodeCapacityComponent capacity, Entity carEntity) =>
        capacity.Capacity > 0 && !capacity.HasCar || capacity.AlreadyLinked(carEntity);

    /// <summary>Releases the place. Returns false if no car had reserved it.</summary>
    public static bool UnlinkNode(this ref TrafficNodeCapacityComponent capacity)
    {
        if (!capacity.HasCar)
            return false;
        if (capacity.Capacity >= 0)
            capacity.Capacity++;
        capacity.CarEntity = Entity.Null;
        return true;
    }

    /// <summary>Like <see cref="UnlinkNode"/>, but also requests a driver for the car.</summary>
    public static bool UnlinkNodeAndReqDriver(
        this ref TrafficNodeCapacityComponent capacity,
        EntityCommandBuffer commandBuffer,
        bool ignorePedestrian = false)
    {
        if (capacity.HasCar)
            commandBuffer.Add<ParkingDriverRequestTag>(capacity.CarEntity);
        return capacity.UnlinkNode();
    }

    /// <summary>
    /// Releases the place, unless it belongs to another car by now. If it is a parking place, people no longer go there for the car. They
    /// would walk to and fro between such places.
    /// </summary>
    public static void ReleasePlace(EntityManager entities, Entity car, Entity place)
    {
        if (!entities.TryRead(place, out TrafficNodeCapacityComponent held) || !held.AlreadyLinked(car))
            return;
        entities.Write<TrafficNodeCapacityComponent>(place).UnlinkNode();
        if (entities.Read<TrafficNodeSettingsComponent>(place).TrafficNodeType != TrafficNodeType.Parking
            || !entities.Has<NodeCapacityComponent>(held.PedestrianNodeEntity))
            return;
        ref var carsForPeople = ref entities.Write<NodeCapacityComponent>(held.PedestrianNodeEntity);
        carsForPeople = carsForPeople.Enter();
    }

    /// <summary>Requests a driver for a parked car. Its place is released at once, so that no pedestrian goes there for the car.</summary>
    public static void DriveAway(EntityManager entities, EntityCommandBuffer commandBuffer, Entity car)
    {
        if (entities.TryRead(car, out TrafficNodeLinkedComponent link))
            ReleasePlace(entities, car, link.LinkedPlace);
        commandBuffer.Add<ParkingDriverRequestTag>(car);
    }

    /// <summary>
    /// Reserves a place for a car at the node that it enters, if this type of node has places
    /// and one is free. The car releases its previous place, because it can have only one.
    /// </summary>
    public static bool TryToLinkNode(
        Entity entity,
        Entity enteredNodeEntity,
        EntityCommandBuffer commandBuffer,
        EntityManager entities,
        TrafficRoadConfigReference config)
    {
        if ((config.Config.LinkedNodeFlags & entities.Read<TrafficNodeSettingsComponent>(enteredNodeEntity).TrafficNodeTypeFlag) == 0)
            return false;
        var present = entities.Read<TrafficNodeCapacityComponent>(enteredNodeEntity);
        if (present.AlreadyLinked(entity))
            return true;
        if (present.Capacity <= 0)
            return false;
        entities.Write<TrafficNodeCapacityComponent>(enteredNodeEntity).LinkNode(entity);
        if (entities.TryRead(entity, out TrafficNodeLinkedComponent before))
        {
            ReleasePlace(entities, entity, before.LinkedPlace);
            entities.Write<TrafficNodeLinkedComponent>(entity).LinkedPlace = enteredNodeEntity;
        }
        else
        {
            commandBuffer.Add(entity, new TrafficNodeLinkedComponent { LinkedPlace = enteredNodeEntity });
        }
        return true;
    }
}
