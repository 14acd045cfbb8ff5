namespace Streethaul.Content;

/// <summary>All clips of people of one build. The crowd finds them by their names.</summary>
static class PersonClips
{
    public static AnimationClip[] Of(PersonBuild build) =>
    [
        IdleClip.Of(build),
        Gait.Walking.ClipFor(build, "Walking"),
        Gait.Running.ClipFor(build, "Running"),
        .. TalkingClips.Of(build),
        .. SittingClips.Of(build),
        .. GettingUpClips.Of(build),
    ];
}
