/*
 * Handles pedestrians tagged as having reached a vehicle's door. Boards checks the door and takes
 * a seat; then a sound is played and PooledEventTag is switched on through the command buffer.
 * Anyone who cannot board has his destination swapped back, gets a target again and loses the
 * entry tag.
 */
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets pedestrians who reach a vehicle's door board it. If the vehicle has left or is full, they turn back.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class ProcessTrafficEntryNodeSystem : BeginSimulationSystemBase
{
    /// <summary>
    /// Squared to match DistanceSquared: a door that is 0.2 away from the stored point gives 0.04,
    /// below 0.0625, and passes; 0.3 gives 0.09 and fails.
    /// </summary>
    const float MaxDiffDistanceSQ = 0.25f * 0.25f;

    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<ProcessEnterTrafficEntryNodeTag, DestinationComponent, LocalTransform>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
        {
            var destinations = chunk.Write<DestinationComponent>();
            foreach (var i in chunk)
            {
                var pedestrian = chunk.Entities[i];
                // Boards also takes the seat, so it must be called just once for each pedestrian.
                if (Boards(destinations[i]))
                {
                    PlaySound(chunk.Read<LocalTransform>()[i].Position);
                    GetCommandBuffer().SetEnabled<PooledEventTag>(pedestrian, true);
                    continue;
                }
                destinations[i] = destinations[i].SwapBack();
                GetCommandBuffer().SetEnabled<HasTargetTag>(pedestrian, true);
                GetCommandBuffer().Remove<ProcessEnterTrafficEntryNodeTag>(pedestrian);
            }
        }
    }

    bool Boards(in DestinationComponent destination)
    {
        // The destination's Value was stored when he set out, so a distance from the door's
        // present position shows that the vehicle has moved.
        if (!Entities.TryRead(destination.DestinationNode, out VehicleLinkComponent door)
            || !Entities.Has<CarCapacityComponent>(door.LinkedVehicle)
            || Vector3.DistanceSquared(
                destination.Value,
                Entities.Read<LocalToWorld>(destination.DestinationNode).Position) >= MaxDiffDistanceSQ)
            return false;
        ref var capacity = ref Entities.Write<CarCapacityComponent>(door.LinkedVehicle);
        if (capacity.AvailableCapacity < 1)
            return false;
        // Written at once, not queued: with one seat left, the next pedestrian in the same update
        // reads 0 and turns back.
        capacity.AvailableCapacity--;
        return true;
    }

    void PlaySound(Vector3 position)
    {
        if (Entities.TryGetSingleton(out SoundEventPlaybackSystem.Singleton sounds)
            && Entities.TryGetSingleton(out SoundConfigReference config))
            sounds.PlayOneShot(config.Config.EnterTramSoundId, position);
    }
}
