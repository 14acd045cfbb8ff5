/*
 * Turns a change of movement into a new clip on the pedestrian's skin. OnUpdate stores the
 * providers and the time in fields, and Execute reads them in parallel over the chunks. Each
 * entity's movement state is mapped to an animation state, that to a clip hash, and the crowd skin
 * provider is asked to switch to it. AnimationStateComponent is updated only if the provider
 * returns true.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Plays the animation of crowd skins for walking, running or standing.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class GPUAnimatorSystem : EntitySystem, IChunkJob
{
    Query npcQuery = null!;
    AnimatorDataProviderSystem.Singleton animatorDataProvider = null!;
    CrowdSkinProviderSystem.Singleton crowdSkinProvider = null!;
    float now;

    protected override void OnCreate()
    {
        // Custom animations are left out, so walking doesn't replace them. While UpdateSkinTag is
        // on, the change tag stays on too, and the change waits for a later update.
        npcQuery = Entities.Query()
            .All<MovementStateChangedEventTag, HasSkinTag, GPUSkinTag>()
            .Off<UpdateSkinTag>()
            .None<CustomAnimatorStateTag>()
            .Present<PedestrianCommonSettings, PedestrianMovementSettings>()
            .Present<StateComponent, SkinUpdateComponent>()
            .Present<AnimationStateComponent, ShaderAnimSpeed>()
            .Present<ShaderTimeOffset>();
        RunsOnlyWith(npcQuery);
        RunsOnlyWith(Entities.Query().Present<CrowdSkinProviderSystem.Singleton>());
        RunsOnlyWith(Entities.Query().Present<AnimatorDataProviderSystem.Singleton>());
    }

    protected override void OnUpdate()
    {
        animatorDataProvider = Entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        crowdSkinProvider = Entities.Singleton<CrowdSkinProviderSystem.Singleton>();
        now = (float)World.Time.ElapsedTime;
        npcQuery.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var states = chunk.Read<StateComponent>();
        var common = chunk.Read<PedestrianCommonSettings>();
        var movement = chunk.Read<PedestrianMovementSettings>();
        var requests = chunk.Write<SkinUpdateComponent>();
        var shown = chunk.Write<AnimationStateComponent>();
        var speeds = chunk.Write<ShaderAnimSpeed>();
        var offsets = chunk.Write<ShaderTimeOffset>();
        var isRequested = chunk.Enabled<UpdateSkinTag>();
        var hasChanged = chunk.Enabled<MovementStateChangedEventTag>();
        var movesOtherwise = chunk.Enabled<MovesOtherwiseTag>();
        foreach (var i in chunk)
        {
            hasChanged[i] = false;
            // The speed follows the movement settings even if UpdateAnimation then returns false.
            LoadGPUSkinUtils.ChangeSpeed(ref speeds[i], ref offsets[i], movement[i].AnimationSpeed, now);
            var state = animatorDataProvider.GetAnimationState(states[i].ShownMovement(movesOtherwise[i]));
            var clip = animatorDataProvider.GetGPUAnimationData(state).AnimationHash;
            // On false the recorded states stay as they are.
            if (!crowdSkinProvider.UpdateAnimation(ref requests[i], isRequested, i, common[i].SkinIndex, clip))
                continue;
            // Must come before AnimationState is overwritten.
            shown[i].PreviousAnimationState = shown[i].AnimationState;
            shown[i].AnimationState = state;
        }
    }
}
