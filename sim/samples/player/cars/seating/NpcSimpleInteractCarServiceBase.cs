namespace Streethaul.Sim.Samples;

/// <summary>Lets the character that walks to the car sit in it, instead of replacing it by another character.</summary>
public abstract class NpcSimpleInteractCarServiceBase(INpcFactory npcFactory) : NpcExitCarServiceBase(npcFactory)
{
    public override INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter)
    {
        if (sourceSlot is null)
            return null;
        sourceSlot.EnteredSourceNpc = sourceNpc;
        if (GetNewNpc(sourceSlot, sourceNpc, npcId, onEnter) is not { } seated)
            return null;
        ProcessEnteredNpc(sourceSlot, sourceNpc);
        return seated;
    }

    protected virtual INpcInCar? GetNewNpc(CarSlot sourceSlot, SceneObject? enteredNpc, string? npcId, Action<CarSlot>? onEnter) =>
        enteredNpc is null ? null : EnterSlot(sourceSlot, Seating.AddSeatComponents(enteredNpc), onEnter);

    protected virtual INpcInCar? EnterSlot(CarSlot sourceSlot, INpcInCar? newNpc, Action<CarSlot>? onEnter)
    {
        if (newNpc is null)
            return null;
        Seating.Seat(sourceSlot, newNpc);
        onEnter?.Invoke(sourceSlot);
        return newNpc;
    }

    protected virtual void ProcessEnteredNpc(CarSlot sourceSlot, SceneObject? enteredNpc)
    {
        if (enteredNpc is not null)
            Seating.Hide(sourceSlot, enteredNpc);
    }
}

/// <summary>Like its base class, but it can also take the sitting characters from a factory.</summary>
public abstract class NpcInteractCarServiceBase(INpcInCarFactory npcInCarFactory, INpcFactory npcFactory)
    : NpcSimpleInteractCarServiceBase(npcFactory)
{
    protected virtual INpcInCar? GetNewNpc(CarSlot sourceSlot, string? npcId, Action<CarSlot>? onEnter) =>
        EnterSlot(sourceSlot, npcInCarFactory.GetNpc(npcId), onEnter);
}

/// <summary>Lets the player get into cars and out of them in scenes whose own code moves his character.</summary>
public sealed class PlayerCustomNpcExitCarService(INpcInCarFactory npcInCarFactory, INpcFactory npcFactory)
    : NpcInteractCarServiceBase(npcInCarFactory, npcFactory);

/// <summary>Does nothing. It is used in scenes that have code of their own for getting into cars.</summary>
public sealed class EmptyInteractCarService : INpcInteractCarService
{
    public INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter) => null;

    public SceneObject? Exit(
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        bool isDriver,
        Action<SceneObject?>? onExit) =>
        null;
}
