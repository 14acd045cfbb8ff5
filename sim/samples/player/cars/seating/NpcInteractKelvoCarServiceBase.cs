namespace Streethaul.Sim.Samples;

/// <summary>For characters who are entities: on the seat somebody else sits in their place.</summary>
public abstract class NpcInteractKelvoCarServiceBase(INpcInCarFactory npcInCarFactory, INpcFactory npcFactory) : INpcInteractCarService
{
    protected INpcFactory NpcFactory { get; } = npcFactory;

    public virtual INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter)
    {
        if (sourceSlot is null || GetNewNpc(sourceSlot, npcId) is not { } seated) return null;
        ProcessEnteredNpc(sourceSlot, sourceNpc, onEnter);
        return seated;
    }

    public virtual SceneObject? Exit(CarSlot sourceSlot, string? npcId, Vector3 spawnPosition, Quaternion spawnRotation, bool isDriver, Action<SceneObject?>? onExit) =>
        Exit(NpcFactory, sourceSlot, npcId, spawnPosition, spawnRotation, onExit);

    protected virtual SceneObject? Exit(INpcFactory npcFactory, CarSlot sourceSlot, string? npcId, Vector3 spawnPosition, Quaternion spawnRotation,
        Action<SceneObject?>? onExit)
    {
        var left = Seating.StepOut(sourceSlot, npcFactory, npcId, spawnPosition, spawnRotation);
        onExit?.Invoke(left);
        return left;
    }

    protected virtual INpcInCar? GetNewNpc(CarSlot sourceSlot, string? npcId)
    {
        if (npcInCarFactory.GetNpc(npcId) is not { } seated) return null;
        Seating.Seat(sourceSlot, seated);
        return seated;
    }

    protected virtual void ProcessEnteredNpc(CarSlot sourceSlot, SceneObject? enteredNpc, Action<CarSlot>? onEnter)
    {
        if (enteredNpc is null) return;
        Seating.Hide(sourceSlot, enteredNpc);
        onEnter?.Invoke(sourceSlot);
    }
}
