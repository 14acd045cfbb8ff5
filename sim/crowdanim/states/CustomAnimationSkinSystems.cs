/*
 * Moves custom animations between running, marked by HasCustomAnimationTag, and suspended, marked
 * by WaitForCustomAnimationTag, as HasSkinTag goes and comes. Each system's query excludes the
 * combination that its own loop leaves behind, so an entity is handled once per change.
 * AnimationStateComponent isn't touched on suspension, which lets the second system request the
 * same animation again.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Suspends a custom animation when the pedestrian loses his skin.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class AnimatorCustomUnloadSkinListenerSystem : EntitySystem
{
    Query skinless = null!;

    protected override void OnCreate()
    {
        skinless = Entities.Query().All<HasCustomAnimationTag>().Off<WaitForCustomAnimationTag>().None<HasSkinTag>();
        RunsOnlyWith(skinless);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in skinless)
        {
            var isShown = chunk.Enabled<HasCustomAnimationTag>();
            var waits = chunk.Enabled<WaitForCustomAnimationTag>();
            foreach (var i in chunk)
            {
                // Both tags must change together: the resuming query needs this one disabled and
                // the other enabled.
                isShown[i] = false;
                waits[i] = true;
            }
        }
    }
}

/// <summary>Resumes a suspended animation when the pedestrian has a skin again.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class AnimatorCustomWaitForSkinSystem : EntitySystem
{
    Query waiting = null!;

    protected override void OnCreate()
    {
        // An entity whose UpdateCustomAnimationTag is still enabled keeps waiting until that tag
        // is disabled.
        waiting = Entities.Query().All<HasSkinTag, WaitForCustomAnimationTag>().Off<HasCustomAnimationTag, UpdateCustomAnimationTag>();
        RunsOnlyWith(waiting);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in waiting)
        {
            // Latest prefers an open request. With Talking1 shown and no request, Talking1 is
            // requested again; if Talking2 was requested during the wait, Talking2 is kept.
            var shown = chunk.Write<AnimationStateComponent>();
            var waits = chunk.Enabled<WaitForCustomAnimationTag>();
            var isShown = chunk.Enabled<HasCustomAnimationTag>();
            var isRequested = chunk.Enabled<UpdateCustomAnimationTag>();
            foreach (var i in chunk)
            {
                waits[i] = false;
                isShown[i] = true;
                isRequested[i] = true;
                // Without a new request, a pedestrian who was talking would only stand.
                shown[i].NewAnimationState = shown[i].Latest;
            }
        }
    }
}
