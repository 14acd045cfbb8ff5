namespace Streethaul.Content;

/// <summary>All movements of the people of one build, by the names that the crowd knows them by.</summary>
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
