using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Gets a player and a squad that are entities into cars and out of them. In the car, each character is replaced by one that can sit. Its
/// health and weapons are passed on to the sitting character, and back again.
/// </summary>
public sealed class PlayerNpcInteractCarService(
    PlayerActorTracker playerActorTracker,
    PlayerSession playerSession,
    IPlayerNpcFactory playerNpcFactory,
    INpcInCarFactory npcInCarFactory,
    INpcFactory npcFactory) : NpcInteractKelvoCarServiceBase(npcInCarFactory, npcFactory)
{
    public override INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter)
    {
        if (base.Enter(sourceSlot, npcId, sourceNpc, driver, onEnter) is not { } seated)
            return null;
        if (sourceNpc is null)
            playerSession.LinkNpc(OccupantOf(sourceSlot!));
        var car = sourceSlot!.CarParent.Object;
        playerSession.LastCar = EntityOf(car);
        playerSession.SwitchWeaponHidedState(true);
        if (driver)
            playerActorTracker.Actor = car;
        return seated;
    }

    /// <summary>Removes the walking character after its health and weapons were passed on.</summary>
    protected override void ProcessEnteredNpc(CarSlot sourceSlot, SceneObject? enteredNpc, Action<CarSlot>? onEnter)
    {
        if (enteredNpc?.Get<NpcBehaviourBase>() is not { } walker)
        {
            base.ProcessEnteredNpc(sourceSlot, enteredNpc, onEnter);
            return;
        }
        // This has to be done first, because a character loses its weapons when it is disabled.
        playerSession.UpdateLinkNpc(walker, OccupantOf(sourceSlot));
        walker.DestroyEntity();
        ObjectPoolHelper.ReturnToPool(enteredNpc);
        onEnter?.Invoke(sourceSlot);
    }

    public override SceneObject? Exit(
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        bool isDriver,
        Action<SceneObject?>? onExit)
    {
        var exitedNpc = Exit(isDriver ? playerNpcFactory : NpcFactory, sourceSlot, npcId, spawnPosition, spawnRotation, onExit: null);
        if (exitedNpc?.Get<NpcBehaviourBase>() is { } walker)
        {
            walker.Initialize(spawnPosition, sourceSlot.Index);
            playerSession.UpdateLinkNpc(OccupantOf(sourceSlot), walker);
            if (isDriver)
                playerSession.LastCar = EntityOf(sourceSlot.CarParent.Object);
        }
        if (isDriver)
            playerActorTracker.Actor = exitedNpc;
        onExit?.Invoke(exitedNpc);
        return exitedNpc;
    }

    static NpcBehaviourBase OccupantOf(CarSlot seat) => seat.NpcInCarActor!.Get<NpcInCar>()!;
    static Entity EntityOf(SceneObject car) => car.Get<IHybridEntityRef>()?.RelatedEntity ?? Entity.Null;
}
