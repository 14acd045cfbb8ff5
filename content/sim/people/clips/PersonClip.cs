/*
 * Asks for a posture at each frame number and has one solver turn it into a pose; the overload for
 * tracks converts seconds to frame numbers and back.
 */
namespace Streethaul.Content;

/// <summary>Creates clips from postures.</summary>
static class PersonClip
{
    /// <param name="postureAt">Returns the posture for the number of a frame.</param>
    public static AnimationClip Of(PersonBuild build, string name, int lastFrame, Func<int, Posture> postureAt)
    {
        var solver = new PostureSolver(build);
        // Both ends count, so a last frame of 3 gives four frames.
        var frames = new SkeletonPose[lastFrame + 1];
        for (var i = 0; i < frames.Length; i++)
            frames[i] = solver.Solve(postureAt(i));
        return new AnimationClip(name, frames);
    }

    public static AnimationClip Of(PersonBuild build, string name, float seconds, PostureTrack track) =>
        Of(build, name, (int)MathF.Round(seconds * AnimationClip.FrameRate), frame => track.At(frame / (float)AnimationClip.FrameRate));
}
