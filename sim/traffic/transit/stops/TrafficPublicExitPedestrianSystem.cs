/*
 * Frees seats in buses, trams and wagons at a stop, one per turn with random delays between turns,
 * and spawns pedestrians at their doors. TrafficPublicIdleSystem starts this by setting
 * CurrentPedestrianExitCount and enabling TrafficPublicProccessExitTag. OnUpdate counts the number
 * down and, at zero, swaps that tag for TrafficPublicExitCompleteTag, which keeps the vehicle out
 * of the query until its doors are closed. LetOut picks a door, the stop's pedestrian node nearest
 * to it and a template, and hands them to the spawn helper.
 */
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Lets pedestrians get out one after another, each at a random door.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsAfter<ProcessTrafficEntryNodeSystem>]
public sealed class TrafficPublicExitPedestrianSystem : BeginSimulationSystemBase
{
    Query vehicles = null!;
    float now;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query()
            .All<TrafficPublicProccessExitTag, AliveTag, TrafficPublicExitSettingsComponent, CarCapacityComponent>()
            .All<DynamicBuffer<VehicleEntryElement>>()
            .Off<TrafficPublicExitCompleteTag>();
        RunsOnlyWith(vehicles);
        // LetOut reads this singleton and the next without a check, so the system must not run
        // before both exist. The sound singletons are optional and are only tried there.
        RunsOnlyWith<PedestrianSettingsReference>();
        RunsOnlyWith<DynamicBuffer<PedestrianEntityTemplateContainer>>();
    }

    protected override void OnUpdate()
    {
        now = (float)World.Time.ElapsedTime;
        foreach (var chunk in vehicles)
        {
            var exits = chunk.Write<TrafficPublicExitSettingsComponent>();
            var capacities = chunk.Write<CarCapacityComponent>();
            foreach (var i in chunk)
            {
                var vehicle = chunk.Entities[i];
                ref var exit = ref exits[i];
                // LastExitTimestamp holds the time at which the next turn is due. If a delay of
                // 0.5 s is drawn at 20 s, the vehicle is skipped until 20.5 s. A long frame still
                // gives it just one turn.
                if (exit.LastExitTimestamp > now)
                    continue;
                // Zero means that no delay has been started yet. Such a vehicle only starts one
                // here, so its first turn comes after the delay and not as soon as the doors open.
                var isFirstEver = exit.LastExitTimestamp == 0;
                exit.LastExitTimestamp = now + VantrelMathematicsExtension.GetRandomValue(exit.EnterExitDelayDuration, now, vehicle.Index);
                if (isFirstEver)
                    continue;
                exit.CurrentPedestrianExitCount--;
                // The cap keeps the free seats within the size of the vehicle: with 30 of 30 free,
                // the number stays at 30.
                capacities[i].AvailableCapacity = Math.Min(capacities[i].AvailableCapacity + 1, capacities[i].MaxCapacity);
                if (exit.CurrentPedestrianExitCount >= 1)
                {
                    LetOut(vehicle, chunk.Read<DynamicBuffer<VehicleEntryElement>>()[i], exit.CurrentPedestrianExitCount);
                    continue;
                }
                Entities.SetEnabled<TrafficPublicProccessExitTag>(vehicle, false);
                Entities.SetEnabled<TrafficPublicExitCompleteTag>(vehicle, true);
            }
        }
    }

    void LetOut(Entity vehicle, DynamicBuffer<VehicleEntryElement> doors, int number)
    {
        if (doors.Length == 0)
            return;
        // The seat is already free and the count lowered at this point, so returning early in this
        // method skips a pedestrian but can't stall the exit.
        var door = doors[VantrelMathematicsExtension.GetRandomGen(now, vehicle, number).NextInt(doors.Length)].EntryPointEntity;
        if (!Entities.TryRead(door, out LocalToWorld place))
            return;
        var node = NearestNode(StopOf(vehicle), place.Position);
        var templates = Entities.Singleton<DynamicBuffer<PedestrianEntityTemplateContainer>>();
        var template = templates.GetRandomTemplate(VantrelMathematicsExtension.GetRandomGen(now, vehicle), out var skinIndex);
        if (node == Entity.Null || template == Entity.Null)
            return;
        if (Entities.TryGetSingleton(out SoundEventPlaybackSystem.Singleton sounds)
            && Entities.TryGetSingleton(out SoundConfigReference config))
            sounds.PlayOneShot(config.Config.ExitTramSoundId, place.Position);
        ParkingSpawnHelper.Spawn(Entities, GetCommandBuffer(),
            new ParkingSpawnHelper.ParkingSpawnData(VantrelMathematicsExtension.GetSeed(now, vehicle.Index, 0), template, skinIndex, node)
            { CustomSpawnPosition = place.Position },
            Entities.Singleton<PedestrianSettingsReference>().Config);
    }

    /// <summary>Only the first vehicle of a train has reserved the stop, so wagons use that.</summary>
    Entity StopOf(Entity vehicle)
    {
        if (Entities.TryRead(vehicle, out TrafficWagonComponent wagon) && wagon.OwnerEntity != Entity.Null)
            vehicle = wagon.OwnerEntity;
        return Entities.TryRead(vehicle, out TrafficNodeLinkedComponent link) ? link.LinkedPlace : Entity.Null;
    }

    Entity NearestNode(Entity stop, Vector3 position)
    {
        var nearest = Entity.Null;
        var nearestSquared = float.MaxValue;
        foreach (var node in StopNodes.Of(Entities, stop))
        {
            if (!Entities.TryRead(node.PedestrianNodeEntity, out LocalToWorld place))
                continue;
            var distanceSquared = Vector3.DistanceSquared(place.Position, position);
            // Squared distances are enough for comparing. On a tie the earlier node in the buffer
            // stays.
            if (distanceSquared >= nearestSquared)
                continue;
            nearestSquared = distanceSquared;
            nearest = node.PedestrianNodeEntity;
        }
        return nearest;
    }
}
