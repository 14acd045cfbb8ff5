using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Where vehicles park that were sent to a parking place to which another one was sent, too.</summary>
sealed class TakenPlaces(EntityManager entities)
{
    readonly Query sent = entities.Query().All<TrafficDestinationComponent>()
        .Present<TrafficPathfindingSystem.PathRequest>()
        .Off<TrafficDefaultTag>();
    readonly Dictionary<Entity, Entity> owners = [];

    /// <summary>Has to be called before each frame's questions, which several threads may then ask.</summary>
    internal void Update()
    {
        owners.Clear();
        foreach (var chunk in sent)
            foreach (var i in chunk)
                if (chunk.Read<TrafficPathfindingSystem.PathRequest>()[i].TargetNode is var goal
                    && chunk.Read<TrafficDestinationComponent>()[i].DestinationNode == goal)
                    owners.TryAdd(goal, chunk.Entities[i]);
    }

    /// <summary>
    /// Whether the node is a parking place in which another vehicle stands until it is sent on, or for which one already waits. Vehicles
    /// that nobody has sent leave soon, at the latest when somebody waits for their place.
    /// </summary>
    internal bool IsTakenForGood(Entity node, Entity vehicle) =>
        IsPlace(node) && owners.TryGetValue(node, out var owner) && owner != vehicle;

    /// <summary>Whether the node is a parking place that the vehicle can reserve now.</summary>
    internal bool IsFree(Entity node, Entity vehicle) => IsSoonFree(node, vehicle) && Capacity(node).CanLinkNode(vehicle);

    /// <summary>Whether the node is a parking place that is free or whose car leaves soon.</summary>
    internal bool IsSoonFree(Entity node, Entity vehicle) =>
        IsPlace(node) && !IsTakenForGood(node, vehicle) && Capacity(node) is { HasSlots: true } or { HasCar: true };

    /// <summary>Makes a vehicle look for a route to the nearest other place. Returns false if others lead the vehicle.</summary>
    internal static bool LookForOther(EntityManager entities, Entity vehicle, Entity taken)
    {
        if (!entities.Has<TrafficPathfindingSystem.PathRequest>(vehicle))
            return false;
        entities.Write<TrafficPathfindingSystem.PathRequest>(vehicle) = new() { TargetNode = taken, IsTaken = true };
        entities.SetEnabled<TrafficPathfindingSystem.PathRequest>(vehicle, true);
        return true;
    }

    TrafficNodeCapacityComponent Capacity(Entity place) => entities.Read<TrafficNodeCapacityComponent>(place);

    bool IsPlace(Entity node) =>
        entities.TryRead(node, out TrafficNodeSettingsComponent settings)
        && settings is { TrafficNodeType: TrafficNodeType.Parking, IsClosed: false };
}
