using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

// These systems animate pedestrians who are shown by scene objects.

/// <summary>Plays the animation for walking, running or standing.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class LegacyAnimatorSystem : EntitySystem
{
    /// <summary>The animator's parameter for the speed at which it plays.</summary>
    internal static readonly int AnimSpeedHash = NameHash.Of("AnimSpeed");

    Query movers = null!;

    protected override void OnCreate()
    {
        movers = Entities.Query()
            .All<AnimatorRef, MovementStateChangedEventTag>()
            .Present<AnimationStateComponent, PedestrianMovementSettings>()
            .Present<StateComponent>()
            .None<CustomAnimatorStateTag>();
        RunsOnlyWith(movers);
        RunsOnlyWith<AnimatorDataProviderSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var provider = Entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        foreach (var chunk in movers)
        {
            var animators = chunk.Read<AnimatorRef>();
            var hasChanged = chunk.Enabled<MovementStateChangedEventTag>();
            var movesOtherwise = chunk.Enabled<MovesOtherwiseTag>();
            var shown = chunk.Write<AnimationStateComponent>();
            var settings = chunk.Read<PedestrianMovementSettings>();
            var states = chunk.Read<StateComponent>();
            foreach (var i in chunk)
            {
                hasChanged[i] = false;
                shown[i].AnimationState = provider.GetAnimationState(states[i].ShownMovement(movesOtherwise[i]));
                if (!animators[i].Value.Exists())
                    continue;
                animators[i].Value!.SetFloat(AnimSpeedHash, settings[i].AnimationSpeed);
                provider.PlayAnimation(animators[i].Value!, shown[i].AnimationState);
            }
        }
    }
}

/// <summary>Starts requested animations such as talking and sitting down.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class LegacyAnimatorCustomStateSystem : EntitySystem
{
    Query requested = null!;

    protected override void OnCreate()
    {
        requested = Entities.Query().All<HasSkinTag, AnimatorRef, UpdateCustomAnimationTag>().Present<AnimationStateComponent>();
        RunsOnlyWith(requested);
        RunsOnlyWith<AnimatorDataProviderSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var provider = Entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        foreach (var chunk in requested)
        {
            var animators = chunk.Read<AnimatorRef>();
            var isRequested = chunk.Enabled<UpdateCustomAnimationTag>();
            var shown = chunk.Write<AnimationStateComponent>();
            foreach (var i in chunk)
            {
                isRequested[i] = false;
                shown[i] = new AnimationStateComponent
                {
                    PreviousAnimationState = shown[i].AnimationState,
                    AnimationState = shown[i].NewAnimationState
                };
                if (animators[i].Value.Exists())
                    provider.PlayAnimation(animators[i].Value!, shown[i].AnimationState);
            }
        }
    }
}

/// <summary>
/// Ends requested animations such as talking and sitting down. Runs before <see cref="LegacyAnimatorSystem"/>, which overwrites the state.
/// Otherwise a pedestrian who was called away from a bench would walk in a sitting pose.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
[RunsBefore<LegacyAnimatorSystem>]
public sealed class LegacyAnimatorCustomExitStateSystem : EntitySystem
{
    Query leaving = null!;

    protected override void OnCreate()
    {
        leaving = Entities.Query().All<HasSkinTag, AnimatorRef, ExitCustomAnimationTag>().Present<AnimationStateComponent>();
        RunsOnlyWith(leaving);
        RunsOnlyWith<AnimatorDataProviderSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var provider = Entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        foreach (var chunk in leaving)
        {
            var animators = chunk.Read<AnimatorRef>();
            var isLeaving = chunk.Enabled<ExitCustomAnimationTag>();
            var shown = chunk.Write<AnimationStateComponent>();
            foreach (var i in chunk)
            {
                isLeaving[i] = false;
                if (animators[i].Value.Exists())
                {
                    provider.ExitAnimation(animators[i].Value!, shown[i].PreviousAnimationState);
                    // If the pedestrian was interrupted in the middle of the animation, it isn't the previous one yet.
                    provider.ExitAnimation(animators[i].Value!, shown[i].AnimationState);
                }
                shown[i].PreviousAnimationState = AnimationState.Default;
            }
        }
    }
}
