using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Releases the parking place or stop that a car has reserved if the car was removed or sent elsewhere.
/// A parked car that was pushed off its place is made to drive away.
/// </summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficCleanLinkedNodeSystem : CleanupSystem<TrafficNodeLinkedComponent>
{
    const TrafficIdleState StandsOnPlace = TrafficIdleState.Parking | TrafficIdleState.PublicTransportStop;

    /// <summary>Metres beyond half its length by which a parked car may be away from its place and still count as standing on it.</summary>
    const float Tolerance = 1;

    protected override Query Choose(Query holders) => holders;

    /// <summary>A car may keep its place while it drives there or stands on it, with or without a driver.</summary>
    protected override bool IsEntitled(Entity holder, TrafficNodeLinkedComponent link)
    {
        if (!Entities.Has<TrafficTag>(holder))
            return false;
        if (IsLeft(holder))
            return StandsOn(link.LinkedPlace, holder);
        if (Entities.Read<TrafficStateComponent>(holder).HasIdleState(StandsOnPlace))
            return true;
        return Entities.TryRead(holder, out TrafficDestinationComponent destination)
            && (destination.DestinationNode == link.LinkedPlace || destination.CurrentNode == link.LinkedPlace);
    }

    bool IsLeft(Entity car) => Entities.Has<TrafficTag>(car) && !Entities.IsEnabled<HasDriverTag>(car);

    bool StandsOn(Entity place, Entity car) =>
        Entities.TryRead(place, out LocalToWorld there)
        && Vector3.Distance(there.Position, Entities.Read<LocalTransform>(car).Position)
            < Entities.Read<BoundsComponent>(car).Extents.Z + Tolerance;

    protected override void Release(Entity holder, TrafficNodeLinkedComponent link)
    {
        TrafficNodeCapacityUtils.ReleasePlace(Entities, holder, link.LinkedPlace);
        // Drivers find their car by its place, so none would ever come for a car that was pushed off it. It gets a driver here.
        if (!IsLeft(holder))
            return;
        GetCommandBuffer().Add<ParkingDriverRequestTag>(holder);
        if (Entities.Has<TrafficIdleParkingNodeProcessComponent>(holder))
            Entities.Write<TrafficIdleParkingNodeProcessComponent>(holder) = new() { Activated = true }; // Ends its pause.
    }
}
