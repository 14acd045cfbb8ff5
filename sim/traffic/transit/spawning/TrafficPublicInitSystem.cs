/*
 * Turns a freshly spawned car into a running vehicle of its route. For each one, OnUpdate reads
 * the settings entity that TrafficPublicSpawnerSystem filled, adds the route components, and calls
 * Prepare for the vehicle and its wagons. Components are added and removed through command
 * buffers, while rail settings and capacity are written directly.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Puts new vehicles of public transport on their route, with passengers.</summary>
[CreatedOnRequest]
[RunsIn<StructuralInitGroup>]
public sealed class TrafficPublicInitSystem : BeginSimulationSystemBase
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // A vehicle that still has TrainParentRuntimeInitTag keeps its init component and is
        // handled in a later update.
        vehicles = Entities.Query().All<TrafficPublicInitComponent, CarModelComponent>().None<TrainParentRuntimeInitTag>();
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate()
    {
        var commands = GetCommandBuffer();
        foreach (var chunk in vehicles)
            foreach (var i in chunk)
            {
                var vehicle = chunk.Entities[i];
                var settings = chunk.Read<TrafficPublicInitComponent>()[i].RouteEntitySettings;
                // Only queued, so the settings can still be read below. Both removals come before
                // the tag check, so a vehicle that fails it isn't logged again in each update.
                commands.Destroy(settings);
                commands.Remove<TrafficPublicInitComponent>(vehicle);
                if (!Entities.Has<TrafficPublicTag>(vehicle))
                {
                    Log.Info(
                        $"TrafficPublicInitSystem. Trying to init Car model '{chunk.Read<CarModelComponent>()[i].Value}' traffic public. But it doesn't seem to have a traffic public authoring component.");
                    continue;
                }
                var place = Entities.Read<RouteTempEntitySettingsComponent>(settings);
                // RouteIndex is the node to drive to, not the start: from node 4 of 5 it is (4 +
                // 1) % 5 = 0.
                commands.Add(vehicle, new TrafficFixedRouteComponent
                {
                    RouteEntity = place.RouteEntity,
                    RouteNodeIndex = place.RouteIndex,
                    RouteLength = place.RouteLength,
                    Settings = FixedRouteSettings.LoopPath,
                });
                commands.Add(vehicle, new TrafficFixedRouteLinkComponent { RouteEntity = place.RouteEntity });
                Prepare(vehicle, place.TrafficPublicType);
                foreach (var wagon in Trains.WagonsOf(Entities, vehicle))
                    Prepare(wagon.Entity, place.TrafficPublicType);
            }
    }

    void Prepare(Entity vehicle, TrafficPublicType type)
    {
        if (type == TrafficPublicType.Train)
        {
            ref var settings = ref Entities.Write<TrafficSettingsComponent>(vehicle).AdditionalSettings;
            settings &= ~TrafficAdditionalSettings.HasRailRotationLerp;
            if (Entities.Singleton<TrafficRailConfigReference>().Config.LerpTram)
                settings |= TrafficAdditionalSettings.HasRailRotationLerp;
        }
        if (!Entities.Has<TrafficFixedRouteTag>(vehicle))
        {
            GetCommandBuffer().Add<TrafficFixedRouteTag>(vehicle);
            GetCommandBuffer().Remove<TrafficDefaultTag>(vehicle);
        }
        if (!Entities.Has<CarCapacityComponent>(vehicle))
            return;
        ref var capacity = ref Entities.Write<CarCapacityComponent>(vehicle);
        // The upper bound is exclusive: a MaxCapacity of 30 gives 0 to 29, so some capacity is
        // always taken. Zero leaves nothing to draw from.
        if (capacity.MaxCapacity > 0)
            capacity.AvailableCapacity =
                VantrelMathematicsExtension.GetRandomGen((float)World.Time.ElapsedTime, vehicle).NextInt(capacity.MaxCapacity);
    }
}
