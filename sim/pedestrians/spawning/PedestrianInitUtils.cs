/*
 * Records the components with which a pedestrian starts to walk or talk. Initialize covers place,
 * speeds, look, state and destination, but leaves the next state to its callers. InitTalkState
 * then makes talking the next state and hands the pedestrian to TalkLeader, and DisableTalkState
 * takes him back. GetMovement stands apart from the commands because the spawner system also uses
 * it to renew the speeds of pedestrians who exist already.
 */
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Sets the first state of new pedestrians, and starts and ends talks.</summary>
public static class PedestrianInitUtils
{
    /// <summary>Greatest difference between the walking animations of two pedestrians, in seconds.</summary>
    const float MaxTimeOffset = 2;

    public static void Initialize(
        EntityCommandBuffer commands,
        Entity pedestrian,
        in SpawnParams spawn,
        PedestrianSettings settings,
        bool isCrossing,
        int groupSpawnIndex,
        PedestrianGroupType allowedGroups = PedestrianGroupComponent.All)
    {
        commands.Set(pedestrian, LocalTransform.At(spawn.Position, spawn.Rotation));
        InitSettings(settings, commands, pedestrian, new XorShift(spawn.Seed));
        // The group index and the entity's index change the seed, so that pedestrians who share
        // one can still look different. With a MaxSkinIndex of 8, the draw gives 0 to 7.
        var skinIndex = spawn.SkinIndex != -1
            ? spawn.SkinIndex
            : new XorShift(MathUtilMethods.ModifySeed(spawn.Seed, groupSpawnIndex + pedestrian.Index)).NextInt(settings.MaxSkinIndex);
        commands.Set(pedestrian, new PedestrianCommonSettings { SkinIndex = skinIndex });
        // For All nothing is recorded, and the pedestrian keeps the value from his template.
        if (allowedGroups != PedestrianGroupComponent.All)
            commands.Set(pedestrian, new PedestrianGroupComponent { Value = allowedGroups });
        commands.Set(pedestrian, new StateComponent
        {
            ActionState = isCrossing ? ActionState.CrossingTheRoad : ActionState.MovingToNextTargetPoint,
            MovementState = MovementState.Walking,
        });
        commands.Set(pedestrian, new AnimationStateComponent { AnimationState = AnimationState.Walking });
        commands.Set(pedestrian, spawn.DestinationComponent);
        // Only the two components for GPU skinning may follow this return. What other pedestrians
        // need too must be set above it.
        if (!settings.HasGPUSkin || !settings.HasRig)
            return;
        // A draw of 0.25 gives an offset of 0.5 seconds.
        commands.Set(pedestrian, new ShaderTimeOffset { Value = MaxTimeOffset * new XorShift(spawn.Seed).NextFloat() });
        // Must be the same index as in PedestrianCommonSettings, which LooksNearby reads to keep
        // twins apart.
        commands.Set(pedestrian, new SkinAnimatorData { SkinIndex = skinIndex });
    }

    public static void InitSettings(PedestrianSettings settings, EntityCommandBuffer commands, Entity pedestrian, XorShift random)
    {
        commands.Set(pedestrian, GetMovement(settings, random));
        // Below 1 no health is recorded, so the template's value stays.
        if (settings.Health >= 1)
            commands.Set(pedestrian, new HealthComponent(settings.Health));
    }

    public static PedestrianMovementSettings GetMovement(PedestrianSettings settings, XorShift random) => new()
    {
        WalkingValue = settings.GetRandomWalkingSpeed(random),
        RunningValue = settings.GetRandomRunningSpeed(random),
        RotationSpeed = settings.RotationSpeed,
        AnimationSpeed = settings.GetRandomAnimationSpeed(random),
    };

    /// <param name="stopTalkingTime">World time, in seconds.</param>
    public static void InitTalkState(EntityCommandBuffer commands, Entity pedestrian, double stopTalkingTime)
    {
        commands.HandOver(pedestrian, TalkLeader.Instance);
        commands.Set(pedestrian, new NextStateComponent(ActionState.Talking));
        commands.Add(pedestrian, new TalkComponent { StopTalkingTime = stopTalkingTime });
        AnimatorStateExtension.AddCustomAnimatorState(commands, pedestrian, customMovement: true);
    }

    /// <summary>
    /// Initialize sets the transform too, so for a new pedestrian this must be recorded after it,
    /// or the place in the talk is overwritten.
    /// </summary>
    public static void InitTalkState(
        EntityCommandBuffer commands,
        Entity pedestrian,
        double stopTalkingTime,
        Vector3 position,
        Quaternion rotation)
    {
        InitTalkState(commands, pedestrian, stopTalkingTime);
        commands.Set(pedestrian, LocalTransform.At(position, rotation));
    }

    /// <summary>Ends the talk, so that the pedestrian walks on. Returns whether he was talking.</summary>
    public static bool DisableTalkState(
        EntityCommandBuffer commands,
        Entity pedestrian,
        in StateComponent state,
        ref NextStateComponent next)
    {
        // Recorded whatever the state is. Only the change of the next state depends on whether he
        // is talking.
        commands.LetGo(pedestrian, TalkLeader.Instance);
        if (state.ActionState != ActionState.Talking)
            return false;
        next.TryToSetNextState(ActionState.MovingToNextTargetPoint);
        // Tells that he was talking, not whether the new next state was accepted.
        return true;
    }
}
