/*
 * Collects the clips of standing, steps, guns, falls, flinches and car seats into one array for
 * each build.
 */
namespace Streethaul.Content.Samples;

/// <summary>All clips of people with guns.</summary>
static class ArmedClips
{
    /// <summary>
    /// Characters with equal builds share one array, so a change to it shows on all of them.
    /// </summary>
    static readonly Dictionary<PersonBuild, AnimationClip[]> known = [];

    public static AnimationClip[] Of(PersonBuild build)
    {
        if (!known.TryGetValue(build, out var clips))
            known[build] = clips = Make(build);
        return clips;
    }

    static AnimationClip[] Make(PersonBuild build) =>
        [
            StandingClip.Of(build), .. ArmedSteps.Of(build), .. GunClips.Of(build),
            .. FallingClips.Of(build), .. FlinchClips.Of(build), .. CarClips.Of(build)
        ];
}
