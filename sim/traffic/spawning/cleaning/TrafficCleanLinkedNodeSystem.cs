using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Takes a parking place or a stop from a car that is gone, and from one that somebody has
/// sent elsewhere. What is left of a car that is gone then goes as well.
/// </summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficCleanLinkedNodeSystem : CleanupSystem<TrafficNodeLinkedComponent>
{
    const TrafficIdleState StandsOnPlace = TrafficIdleState.Parking | TrafficIdleState.PublicTransportStop;

    protected override Query Choose(Query holders) => holders;

    /// <summary>A place belongs to whoever drives there or stands on it, also without a driver.</summary>
    protected override bool IsEntitled(Entity holder, TrafficNodeLinkedComponent link)
    {
        if (!Entities.Has<TrafficTag>(holder))
            return false;
        if (Entities.Read<TrafficStateComponent>(holder).HasIdleState(StandsOnPlace) || !Entities.IsEnabled<HasDriverTag>(holder))
            return true;
        return Entities.TryRead(holder, out TrafficDestinationComponent destination)
            && (destination.DestinationNode == link.LinkedPlace || destination.CurrentNode == link.LinkedPlace);
    }

    protected override void GiveBack(Entity holder, TrafficNodeLinkedComponent link) =>
        TrafficNodeCapacityUtils.GiveUpPlace(Entities, holder, link.LinkedPlace);
}
