/*
 * Checks the animator of a person who is a scene object, with a host that loads one such person
 * for each test. The first test poses the bones at chosen moments without letting time pass, and
 * compares them with the frames of the crowd figure. The others set parameters and let AssertPlays
 * run the host before it looks at the current state, so their times add up from call to call.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A person who is a scene object with bones.</summary>
public sealed class AnimatorTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    SceneObject person = null!;

    public AnimatorTest() => host.Load("Test", scene => person = scene.Create(PersonObjects.Of(0)));

    Animator Animator => person.Get<Animator>()!;

    public void Dispose() => host.Dispose();

    /// <summary>
    /// A pedestrian is drawn as a scene object or as part of the crowd. If the two poses differed, he would jump at each change.
    /// </summary>
    [Fact]
    public void The_bones_of_a_scene_object_are_where_a_crowd_skin_has_them()
    {
        var figure = People.Figures[0];
        var bones = person.Get<SkinRenderer>()!.Bones;
        var from = new Matrix4x4[bones.Count];
        var to = new Matrix4x4[bones.Count];
        foreach (var state in PeopleAnimatorController.States)
        {
            var clip = figure.Clip(state.ToString());
            // The place stays below 1, so the frame after the current one always exists. In a clip
            // of 31 frames, 0.093 gives 2.79, which is 79 percent of the way from frame 2 to frame
            // 3.
            for (var place = 0f; place < 1; place += 0.093f)
            {
                Animator.Play(NameHash.Of(state.ToString()), normalizedTime: place);
                // Applies the pose without moving the clip on, so that it belongs exactly to the
                // chosen place.
                Animator.Update(0);
                var frame = place * (clip.Frames.Count - 1);
                figure.Skeleton.Place(clip.Frames[(int)frame], from);
                figure.Skeleton.Place(clip.Frames[(int)frame + 1], to);
                // Bones are matched by index, so both skeletons need the same order. Each may be
                // off by at most two centimetres.
                for (var i = 0; i < bones.Count; i++)
                    Assert.InRange(
                        Vector3.Distance(bones[i].Position, Vector3.Lerp(from[i].Translation, to[i].Translation, frame % 1)),
                        0, 0.02f);
            }
            // Clears the upper layer, which would hide the next clips.
            Animator.Play(NameHash.Of("Empty"), 1);
        }
    }

    [Fact]
    public void A_person_talks_sits_down_gets_up_and_walks_on_as_requested()
    {
        var gesture = NameHash.Of("Gesture");
        var sit = NameHash.Of("Sit");
        var movement = NameHash.Of("Movement");
        Animator.SetInteger(gesture, 2);
        AssertPlays(0, AnimationState.Talking2, after: 0.1f);
        Animator.SetInteger(gesture, 0);
        AssertPlays(0, AnimationState.Idle, after: 0.1f);
        Animator.SetBool(sit, true);
        // Sitting plays on layer 1, above the standing and walking of layer 0.
        AssertPlays(1, AnimationState.StandToSit, after: 0.1f);
        AssertPlays(1, AnimationState.SittingIdle, after: 4);
        var hips = person.Get<SkinRenderer>()!.Bones[0];
        Assert.InRange(hips.Position.Y, 0.3f, 0.7f);
        Animator.SetBool(sit, false);
        AssertPlays(1, AnimationState.SitToStand, after: 0.1f);
        Animator.SetInteger(movement, 1);
        // Four seconds leave time for getting up to end on the upper layer. The height of the hips
        // then shows that it no longer hides the walking.
        AssertPlays(0, AnimationState.Walking, after: 4);
        Assert.InRange(hips.Position.Y, 0.85f, 1);
    }

    [Fact]
    public void The_current_clip_can_be_queried_and_frozen()
    {
        ZVUtils.Ints(Animator, "Movement", 1);
        AssertPlays(0, AnimationState.Walking, after: 3);
        // With a value, Ints sets the parameter, and without one it returns it.
        Assert.Equal(1, ZVUtils.Ints(Animator, "Movement"));
        Assert.True(ZVUtils.IsInState(Animator, "Walking"));
        Assert.InRange(ZVUtils.GetNumTimesPlayed(Animator), 2, 3);
        Assert.Equal(0, ZVUtils.GetNumTimesPlayed(Animator, "Running"));
        Assert.InRange(ZVUtils.GetProgress(Animator), 0.01f, 0.99f);
        ZVUtils.Reset(Animator);
        AssertPlays(0, AnimationState.Walking, after: 0.5f);
        // Half a second has passed since Reset, yet the progress is still zero: the clip is back
        // at its start and stands still.
        Assert.Equal(0, ZVUtils.GetProgress(Animator));
    }

    void AssertPlays(int layer, AnimationState state, float after)
    {
        // Time passes before the check, so the state is the one reached after the given seconds.
        // The enum's names have to match those of the animator's states, as they are compared by
        // hash.
        host.StepFor(after);
        Assert.Equal(NameHash.Of(state.ToString()), Animator.GetCurrentState(layer).Hash);
    }
}
