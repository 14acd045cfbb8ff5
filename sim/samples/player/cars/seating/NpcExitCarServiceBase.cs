/*
 * Implements getting out through Seating.GetOut, which takes a factory for the character, and
 * leaves Enter to derived classes.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Makes characters get out of cars. Derived classes define how they get in.</summary>
public abstract class NpcExitCarServiceBase(INpcFactory npcFactory) : INpcInteractCarService
{
    protected INpcFactory NpcFactory { get; } = npcFactory;

    public abstract INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter);

    /// <summary>
    /// Drops isDriver and passes the default factory; PlayerNpcInteractCarService overrides this to
    /// choose another factory for the driver.
    /// </summary>
    public virtual SceneObject? Exit(
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        bool isDriver,
        Action<SceneObject?>? onExit) =>
        Exit(NpcFactory, sourceSlot, npcId, spawnPosition, spawnRotation, onExit);

    protected virtual SceneObject? Exit(
        INpcFactory npcFactory,
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        Action<SceneObject?>? onExit)
    {
        var exitedNpc = Seating.GetOut(sourceSlot, npcFactory, npcId, spawnPosition, spawnRotation);
        // Runs before the caller has the result, so an override with work left to do passes null
        // and invokes the callback itself.
        onExit?.Invoke(exitedNpc);
        return exitedNpc;
    }
}
