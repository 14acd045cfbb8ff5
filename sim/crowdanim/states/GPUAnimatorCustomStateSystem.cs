/*
 * Shows the custom animations requested in NewAnimationState. OnUpdate fetches the transitions,
 * the clip table and the time into fields, then Execute runs over the chunks in parallel and only
 * reads those fields. For each entity it uses up the request, resets the speed and lets Show
 * choose between a transition and a directly played clip.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Starts requested animations of crowd skins, such as sitting down, getting up and talking.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class GPUAnimatorCustomStateSystem : EntitySystem, IChunkJob
{
    static readonly int StartSitAnimHash = NameHash.Of("StartSit"), SitoutAnimHash = NameHash.Of("Sitout");

    Query updateQuery = null!;
    IReadOnlyDictionary<int, Entity> transitions = null!;
    AnimatorDataProviderSystem.Singleton animatorDataProvider = null!;
    float now;

    protected override void OnCreate()
    {
        // A request waits, still enabled, while the entity has a skin update or a transition
        // pending, so a new animation doesn't overwrite one in progress.
        updateQuery = Entities.Query()
            .All<GPUSkinTag, UpdateCustomAnimationTag>()
            .Off<UpdateSkinTag, HasAnimTransitionTag>()
            .Present<SkinAnimatorData, AnimationTransitionData>()
            .Present<SkinUpdateComponent, AnimationStateComponent>()
            .Present<ShaderAnimSpeed, ShaderTimeOffset>();
        RunsOnlyWith(updateQuery);
        RunsOnlyWith(Entities.Query().Present<CrowdTransitionProviderSystem.InitTag>());
        RunsOnlyWith(Entities.Query().Present<AnimatorDataProviderSystem.Singleton>());
    }

    protected override void OnUpdate()
    {
        transitions = World.Find<CrowdTransitionProviderSystem>()!.Transitions;
        animatorDataProvider = Entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        now = (float)World.Time.ElapsedTime;
        updateQuery.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var shown = chunk.Write<AnimationStateComponent>();
        var speeds = chunk.Write<ShaderAnimSpeed>();
        var offsets = chunk.Write<ShaderTimeOffset>();
        var isRequested = chunk.Enabled<UpdateCustomAnimationTag>();
        foreach (var i in chunk)
        {
            isRequested[i] = false;
            // GPUAnimatorSystem sets the speed from the movement settings, so it has to go back to
            // 1 here.
            LoadGPUSkinUtils.ChangeSpeed(ref speeds[i], ref offsets[i], newSpeed: 1, now);
            // The request must be copied before the next line resets it to Default.
            shown[i].AnimationState = shown[i].NewAnimationState;
            shown[i].NewAnimationState = AnimationState.Default;
            Show(chunk, i, shown[i].AnimationState);
        }
    }

    void Show(Chunk chunk, int i, AnimationState state)
    {
        // Sitting is judged by the clip on the skin, since Execute has already replaced
        // AnimationState by the request.
        var isSitting = chunk.Read<SkinAnimatorData>()[i].CurrentAnimationHash == animatorDataProvider.GetGPUAnimationData(
            AnimationState.SittingIdle).AnimationHash;
        switch (state)
        {
            case AnimationState.StandToSit:
                StartTransition(chunk, i, StartSitAnimHash);
                break;
            case AnimationState.SitToStand:
                if (isSitting)
                    StartTransition(chunk, i, SitoutAnimHash);
                break;
            default:
                // Playing the sitting clip again from time 0 would make a seated pedestrian jump.
                if (state == AnimationState.SittingIdle && isSitting)
                    break;
                animatorDataProvider.PlayGPUAnimation(
                    ref chunk.Write<SkinUpdateComponent>()[i], chunk.Enabled<UpdateSkinTag>(), i, state, startTime: 0);
                break;
        }
    }

    void StartTransition(Chunk chunk, int i, int trigger) => AnimEntitiesUtils.StartAnimationTransition(
        transitions, ref chunk.Write<AnimationTransitionData>()[i], chunk.Enabled<HasAnimTransitionTag>(), i, trigger);
}
