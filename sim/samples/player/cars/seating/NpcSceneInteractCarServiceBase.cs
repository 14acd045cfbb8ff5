using System.Collections;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Gets characters that are scene objects into cars and out of them. The character that walks to the car also sits in it, and gets out
/// again.
/// </summary>
public class NpcSceneInteractCarServiceBase : INpcInteractCarService
{
    /// <summary>Whether characters get in and out at once, without an animation.</summary>
    protected virtual bool Immediate => true;

    public virtual INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter) =>
        sourceSlot is null || sourceNpc is null ? null : ModifyNpcAndEnter(sourceSlot, sourceNpc, onEnter);

    public virtual SceneObject? Exit(
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        bool isDriver,
        Action<SceneObject?>? onExit)
    {
        var npc = sourceSlot.EnteredSourceNpc!;
        // A character that loses its seat components is moved to where it would duck, beside the origin of its parent. If it is still
        // getting in, its parent isn't the seat yet, and it would land far away.
        var position = npc.Transform.Position;
        DestroyComponents(sourceSlot, npc);
        npc.Transform.SetParent(sourceSlot.EnteredSourceNpcParent);
        npc.Transform.Position = position;
        if (Immediate)
        {
            StartExit(sourceSlot, npc);
            NpcExitedInternal(sourceSlot, npc, spawnPosition, spawnRotation, onExit);
            onExit?.Invoke(npc);
        }
        else
            sourceSlot.Host.StartRoutine(ExitingRoutine(sourceSlot, npc, spawnPosition, spawnRotation, onExit));
        return npc;
    }

    // ---- getting in ----

    protected virtual INpcInCar ModifyNpcAndEnter(CarSlot sourceSlot, SceneObject newNpcGo, Action<CarSlot>? onEnter)
    {
        SwitchComponents(sourceSlot.CarParent.Object, newNpcGo, isEnabled: false);
        var npc = AddComponents(newNpcGo);
        sourceSlot.NpcInCar = npc;
        sourceSlot.EnteredSourceNpc = newNpcGo;
        if (Immediate)
        {
            StartEnter(sourceSlot, npc);
            NpcEnteredInternal(sourceSlot, npc);
            onEnter?.Invoke(sourceSlot);
        }
        else
            newNpcGo.Get<NpcInCar>()!.StartRoutine(EnteringRoutine(sourceSlot, npc, onEnter));
        return npc;
    }

    protected virtual void StartEnter(CarSlot sourceSlot, INpcInCar newNpc) { }

    protected virtual INpcInCar AddComponents(SceneObject newNpcGo) => Seating.AddSeatComponents(newNpcGo);

    protected virtual void NpcEnteredInternal(CarSlot sourceSlot, INpcInCar newNpc) => Seating.Place(sourceSlot, newNpc);

    /// <summary>
    /// The character's seat component runs this routine. So it continues if the car is removed, and stops if the character gets out again.
    /// </summary>
    IEnumerator EnteringRoutine(CarSlot seat, INpcInCar npc, Action<CarSlot>? onEnter)
    {
        var (position, rotation) = (npc.Actor.Transform.Position, npc.Actor.Transform.Rotation);
        StartEnter(seat, npc);
        yield return EnteringAnimationRoutine(seat, npc);
        if (!IsThere(seat))
        {
            StayOutside(seat, npc.Actor, position, rotation);
            yield break;
        }
        NpcEnteredInternal(seat, npc);
        onEnter?.Invoke(seat);
    }

    /// <summary>Whether the car is still in the scene. Many cars aren't destroyed when they are removed, but return to a pool.</summary>
    protected static bool IsThere(CarSlot seat) => seat.Exists() && seat.Object.IsActiveInHierarchy;

    /// <summary>Lets a character walk on from where it was, because the car was removed while it got in.</summary>
    protected virtual void StayOutside(CarSlot seat, SceneObject npc, Vector3 position, Quaternion rotation)
    {
        DestroyComponents(seat, npc);
        StartExit(seat, npc);
        NpcExitedInternal(seat, npc, position, rotation, onExit: null);
    }

    protected virtual IEnumerator EnteringAnimationRoutine(CarSlot sourceSlot, INpcInCar newNpc)
    {
        yield return null;
    }

    // ---- getting out ----

    protected virtual void DestroyComponents(CarSlot sourceSlot, SceneObject exitingNpc) => Seating.RemoveSeatComponents(exitingNpc);

    protected virtual void StartExit(CarSlot sourceSlot, SceneObject newNpc) => newNpc.SetActive(true);

    protected virtual void NpcExitedInternal(
        CarSlot sourceSlot,
        SceneObject exitingNpc,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        Action<SceneObject?>? onExit)
    {
        exitingNpc.Transform.Place(spawnPosition, spawnRotation);
        SwitchComponents(sourceSlot.CarParent.Object, exitingNpc, isEnabled: true);
    }

    IEnumerator ExitingRoutine(CarSlot seat, SceneObject npc, Vector3 position, Quaternion rotation, Action<SceneObject?>? onExit)
    {
        StartExit(seat, npc);
        yield return ExitingAnimationRoutine(seat, npc, position, rotation);
        if (!npc.Exists())
            yield break;
        NpcExitedInternal(seat, npc, position, rotation, onExit);
        onExit?.Invoke(npc);
    }

    protected virtual IEnumerator ExitingAnimationRoutine(
        CarSlot sourceSlot,
        SceneObject newNpc,
        Vector3 spawnPosition,
        Quaternion spawnRotation)
    {
        yield return null;
    }

    // ---- components of a walking character ----

    /// <summary>Enables or disables the components that a character only needs while it walks.</summary>
    protected virtual void SwitchComponents(SceneObject vehicle, SceneObject npc, bool isEnabled)
    {
        if (npc.Get<HybridEntityRuntimeAuthoring>() is { } entity)
            entity.Enabled = isEnabled;
        if (npc.Get<CharacterController>() is { } controller)
            controller.Enabled = isEnabled;
        if (npc.Get<NpcMotionBehaviourBase>() is { } motion)
            motion.Enabled = isEnabled;
        if (npc.Get<RagdollBase>() is { } ragdoll)
            ragdoll.AutoSwitchState = isEnabled;
        if (npc.Get<NpcBehaviourBase>() is { } behaviour)
            behaviour.Enabled = isEnabled;
        npc.Get<IPlayerInteractCaster>()?.SwitchEnabledState(isEnabled);
        npc.Get<ICustomSlotBehaviour>()?.SwitchEnteredState(vehicle, !isEnabled);
    }
}

/// <summary>Gets the police of a chase into cars and out of them.</summary>
public sealed class AINpcInteractCarService : NpcSceneInteractCarServiceBase;
