using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Leads pedestrians from the node of a bench to a seat, lets them sit there, and leads them back. The seat is reserved from the start, but
/// the ordinary movement systems take the pedestrian to the place in front of it.
/// </summary>
public sealed class BenchLeader : Leader
{
    public static readonly BenchLeader Instance = new();

    protected override bool Moves => false;

    /// <summary>Whether the pedestrian has reserved a seat, but hasn't begun to sit down.</summary>
    internal static bool IsOnTheWay(EntityManager entities, Entity person) =>
        Of(entities, person) is BenchLeader && !entities.Has<SeatAchievedTargetTag>(person);

    /// <summary>Releases the seat of a pedestrian who hasn't sat down yet. If he still wants to sit there, he leaves the bench.</summary>
    internal static void SendAway(EntityManager entities, Entity person)
    {
        if (!entities.TryRead(person, out SeatSlotLinkedComponent seat))
            return;
        Instance.LetGo(entities, person);
        if (entities.Read<DestinationComponent>(person).DestinationNode == seat.SeatEntity)
            LeaveNode(entities, person);
    }

    /// <summary>A seated pedestrian has to get up first, so only one who is still walking to the seat is sent on.</summary>
    protected override void DestinationChanged(EntityManager entities, Entity person)
    {
        if (IsOnTheWay(entities, person))
            SendOn(entities, person);
    }

    protected override void GiveUp(EntityManager entities, Entity person)
    {
        if (!entities.TryRead(person, out SeatSlotLinkedComponent seat))
            return;
        BenchUtils.Leave(entities, person, seat.SeatEntity);
        entities.Remove<SeatSlotLinkedComponent>(person);
        var hasSat = entities.Has<SeatAchievedTargetTag>(person);
        if (!hasSat)
            return;
        BenchStateExtension.RemoveBenchStateComponents(entities, person);
        AnimatorStateExtension.RemoveCustomAnimator(entities, person, customMovement: true);
        StopDoing(entities, person, ActionState.Sitting);
        if (seat.SitState != SitState.IdleAfterAchievedExit)
            StandBefore(entities, person, seat);
        // A frightened pedestrian may already have another destination.
        if (entities.Read<DestinationComponent>(person).DestinationNode == seat.SeatEntity)
            LeaveNode(entities, person);
    }

    /// <summary>Moves the pedestrian, and his scene object, to the front of the seat. Otherwise he would stand inside the bench.</summary>
    static void StandBefore(EntityManager entities, Entity person, in SeatSlotLinkedComponent seat)
    {
        ref var place = ref entities.Write<LocalTransform>(person);
        place.Position = seat.EnterSeatPosition;
        if (entities.TryRead(person, out SceneObjectRef body))
            body.GetValue()?.Transform.Place(place.Position, place.Rotation);
    }
}
