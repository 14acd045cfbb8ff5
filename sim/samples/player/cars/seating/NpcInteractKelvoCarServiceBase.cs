namespace Streethaul.Sim.Samples;

/// <summary>
/// Gets characters that are entities into cars and out of them. In the car, each is replaced by another character that can sit.
/// </summary>
public abstract class NpcInteractKelvoCarServiceBase(INpcInCarFactory npcInCarFactory, INpcFactory npcFactory)
    : NpcExitCarServiceBase(npcFactory)
{
    public override INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter)
    {
        if (sourceSlot is null || GetNewNpc(sourceSlot, npcId) is not { } seated)
            return null;
        ProcessEnteredNpc(sourceSlot, sourceNpc, onEnter);
        return seated;
    }

    protected virtual INpcInCar? GetNewNpc(CarSlot sourceSlot, string? npcId)
    {
        if (npcInCarFactory.GetNpc(npcId) is not { } seated)
            return null;
        Seating.Seat(sourceSlot, seated);
        return seated;
    }

    protected virtual void ProcessEnteredNpc(CarSlot sourceSlot, SceneObject? enteredNpc, Action<CarSlot>? onEnter)
    {
        if (enteredNpc is null)
            return;
        Seating.Hide(sourceSlot, enteredNpc);
        onEnter?.Invoke(sourceSlot);
    }
}
