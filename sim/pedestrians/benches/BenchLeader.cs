using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Leads people from the node of a bench to a seat, lets them sit there, and leads them back. They
/// hold the seat from the first step on, but walk to the place before it as everybody does.
/// </summary>
public sealed class BenchLeader : Leader
{
    public static readonly BenchLeader Instance = new();

    protected override bool Moves => false;

    /// <summary>Whether the person has reserved a seat, but hasn't reached it yet.</summary>
    internal static bool IsOnTheWay(EntityManager entities, Entity person) =>
        Of(entities, person) is BenchLeader && !entities.Has<SeatAchievedTargetTag>(person);

    /// <summary>Whoever sits has to get up first.</summary>
    protected override void LetSetOut(EntityManager entities, Entity person)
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
        bool hasSat = entities.Has<SeatAchievedTargetTag>(person);
        if (!hasSat)
            return;
        BenchStateExtension.RemoveBenchStateComponents(entities, person);
        AnimatorStateExtension.RemoveCustomAnimator(entities, person, customMovement: true);
        StopDoing(entities, person, ActionState.Sitting);
        if (seat.SitState != SitState.IdleAfterAchievedExit)
            StandBefore(entities, person, seat);
        // Fright may have sent him elsewhere already.
        if (entities.Read<DestinationComponent>(person).DestinationNode == seat.SeatEntity)
            LeaveNode(entities, person);
    }

    /// <summary>With his body, which may lead him from now on. Else he would stand in the bench.</summary>
    static void StandBefore(EntityManager entities, Entity person, in SeatSlotLinkedComponent seat)
    {
        ref var place = ref entities.Write<LocalTransform>(person);
        place.Position = seat.EnterSeatPosition;
        if (entities.TryRead(person, out SceneObjectRef body))
            body.GetValue()?.Transform.Place(place.Position, place.Rotation);
    }
}
