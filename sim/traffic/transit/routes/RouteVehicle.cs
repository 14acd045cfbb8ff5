/*
 * Gathers one vehicle's entity and components by its index in the chunk. The ref fields point at
 * the chunk's own elements, so what RouteSwitch assigns through them changes the component data
 * with no write-back step. As a ref struct it can't be kept in a field of a class.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>One vehicle of a chunk, with all components that change when it reaches a node of its route.</summary>
readonly ref struct RouteVehicle(Chunk chunk, int i)
{
    public readonly Entity Entity = chunk.Entities[i];
    /// <summary>
    /// Position and rotation are only read here.
    /// </summary>
    public readonly ref readonly LocalTransform Transform = ref chunk.Read<LocalTransform>()[i];
    public readonly ref TrafficFixedRouteComponent Route = ref chunk.Write<TrafficFixedRouteComponent>()[i];
    public readonly ref TrafficDestinationComponent Destination = ref chunk.Write<TrafficDestinationComponent>()[i];
    public readonly ref TrafficPathComponent Path = ref chunk.Write<TrafficPathComponent>()[i];
    public readonly ref TrafficStateComponent State = ref chunk.Write<TrafficStateComponent>()[i];
    public readonly ref TrafficTargetDirectionComponent TargetDirection = ref chunk.Write<TrafficTargetDirectionComponent>()[i];
    public readonly ref SpeedComponent Speed = ref chunk.Write<SpeedComponent>()[i];
}
