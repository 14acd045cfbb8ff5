using System.Collections;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Gets a player whose character is a scene object into cars and out of them. While the player drives, the camera and other code treat the
/// car as the player.
/// </summary>
public class PlayerNpcSceneInteractCarServiceBase(PlayerActorTracker playerActorTracker) : NpcSceneInteractCarServiceBase
{
    public override INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter)
    {
        if (driver && sourceSlot is not null)
            playerActorTracker.Actor = sourceSlot.CarParent.Object;
        return base.Enter(sourceSlot, npcId, sourceNpc, driver, onEnter);
    }

    public override SceneObject? Exit(
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        bool isDriver,
        Action<SceneObject?>? onExit)
    {
        var exitedNpc = base.Exit(sourceSlot, npcId, spawnPosition, spawnRotation, isDriver, onExit);
        if (isDriver)
            playerActorTracker.Actor = exitedNpc;
        return exitedNpc;
    }

    protected override void StayOutside(CarSlot seat, SceneObject npc, Vector3 position, Quaternion rotation)
    {
        base.StayOutside(seat, npc, position, rotation);
        if (seat.Driver)
            playerActorTracker.Actor = npc;
    }
}

/// <summary>Like its base class, but the characters are seen moving between the door and the seat.</summary>
public sealed class PlayerNpcSceneAnimationInteractCarServiceBase(PlayerActorTracker playerActorTracker)
    : PlayerNpcSceneInteractCarServiceBase(playerActorTracker)
{
    const float Distance = 0.1f; // a character that is nearer to its target than this has arrived, in metres
    const float EnteringSpeed = 2; // m/s for each metre that the character still has to move
    const float MaxAnimatedDistance = 5; // a character that is farther from its seat than this isn't animated, in metres

    protected override bool Immediate => false;

    /// <summary>Stops the car until its driver sits.</summary>
    protected override void StartEnter(CarSlot sourceSlot, INpcInCar newNpc)
    {
        base.StartEnter(sourceSlot, newNpc);
        if (!sourceSlot.Driver || sourceSlot.CarParent.Object.Get<PlayerHybridInputControl>() is not { } input)
            return;
        input.Enabled = false;
        input.Throttle = 0;
        input.Steering = 0;
        input.Handbrake = true;
    }

    /// <summary>A character that starts the game in a car was created far from its seat, and gets in without an animation.</summary>
    protected override IEnumerator EnteringAnimationRoutine(CarSlot sourceSlot, INpcInCar newNpc)
    {
        var character = newNpc.Actor.Transform;
        var seat = sourceSlot.Transform.Position;
        return Vector3.Distance(character.Position, seat) < MaxAnimatedDistance
            ? MoveSmoothly(sourceSlot, character, seat)
            : base.EnteringAnimationRoutine(sourceSlot, newNpc);
    }

    /// <summary>
    /// Enables the car's input. This is done here and not in the callback, because a character that starts the game in a car has no
    /// callback.
    /// </summary>
    protected override void NpcEnteredInternal(CarSlot sourceSlot, INpcInCar newNpc)
    {
        base.NpcEnteredInternal(sourceSlot, newNpc);
        if (sourceSlot.Driver)
            sourceSlot.CarParent.Object.Get<PlayerHybridInputControl>()?.SwitchEnabledState(true);
    }

    protected override IEnumerator ExitingAnimationRoutine(
        CarSlot sourceSlot,
        SceneObject newNpc,
        Vector3 spawnPosition,
        Quaternion spawnRotation) =>
        MoveSmoothly(sourceSlot, newNpc.Transform, spawnPosition);

    static IEnumerator MoveSmoothly(CarSlot seat, Transform character, Vector3 target)
    {
        while (IsThere(seat) && character.Object.Exists())
        {
            character.Position = Vector3.Lerp(character.Position, target, Math.Clamp(seat.Host.Time.Delta * EnteringSpeed, 0, 1));
            if (Vector3.Distance(character.Position, target) < Distance)
                yield break;
            yield return null;
        }
    }
}
