/*
 * Tests animation clips by posing the figures' meshes, with no scene or physics. For the feet, the
 * vertices of one shoe are placed at small steps through a clip and moved forward at walking or
 * running speed, and what touches the ground is compared from step to step. The other test looks
 * at whole meshes, for their lowest point and for the match between the first and last frame of a
 * loop.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Feet on the ground must stay in place, so that people don't seem to glide.</summary>
public class StepsTest
{
    /// <summary>How many poses are tested from one frame of a clip to the next. The renderer interpolates between frames.</summary>
    const int Between = 8;

    const float OnGround = 0.005f; // m

    [Theory]
    [InlineData("Tall", "Walking", 1.4f, 0.6f)]
    [InlineData("Slight", "Walking", 1.4f, 0.6f)]
    [InlineData("Stout", "Walking", 1.4f, 0.6f)]
    [InlineData("Tall", "Running", 3.2f, 0.35f)]
    [InlineData("Slight", "Running", 3.2f, 0.35f)]
    [InlineData("Stout", "Running", 3.2f, 0.35f)]
    public void A_foot_on_the_ground_neither_slides_nor_sinks(string build, string clip, float speed, float standing)
    {
        var figure = People.Figures[PersonLooks.All.ToList().FindIndex(look => look.Build.Name == build)];
        var frames = figure.Clip(clip).Frames;
        foreach (var foot in (PersonBone[])[PersonBone.LeftFoot, PersonBone.RightFoot])
        {
            // Empty at first, so the first pass has no pair to compare and adds nothing to the
            // sliding distance.
            Vector3[] before = [];
            var slid = 0f;
            var lowest = 0f;
            var touches = 0;
            // Counts the steps between poses: 31 frames give 30 * 8 = 240 steps and 241 poses, as
            // the loop includes both ends.
            var count = (frames.Count - 1) * Between;
            for (var i = 0; i <= count; i++)
            {
                var time = i / (float)Between / AnimationClip.FrameRate;
                var shoe = ShoeAt(figure, frames, i, (int)foot);
                // The clip is played on the spot, so the forward movement is added here. A planted
                // foot moves back in the clip at the same speed, and the two cancel out.
                for (var k = 0; k < shoe.Length; k++)
                    shoe[k].Z += speed * time;
                lowest = MathF.Min(lowest, shoe.Min(p => p.Y));
                if (shoe.Any(p => p.Y < OnGround))
                    touches++;
                // Only points that are down in both poses count, and of these the one that moved
                // least. A foot that rolls from heel to toe thus doesn't count as sliding while
                // one point holds still. With no such point, 0 is added.
                slid += before.Zip(shoe).Where(p => p.First.Y < OnGround && p.Second.Y < OnGround)
                    .Select(p => Vector3.Distance(p.First.OnGround(), p.Second.OnGround())).DefaultIfEmpty(0).Min();
                before = shoe;
            }
            Assert.InRange(slid, 0, 0.03f);
            Assert.InRange(lowest, -0.01f, 0);
            // For a standing share of 0.6, from 0.55 to 0.68 of the steps may touch the ground.
            Assert.InRange(touches / (float)count, standing - 0.05f, standing + 0.08f);
        }
    }

    /// <summary>Knees and backs sink in a little when a person lies down. Bags and skirts hang lower, so they are left out.</summary>
    [Fact]
    public void No_person_sinks_into_the_ground_or_jerks_when_a_loop_restarts()
    {
        foreach (var figure in People.Figures.Where((_, skin) => PersonLooks.All[skin] is { Bag: Bag.None, Legwear: not Legwear.Skirt }))
            foreach (var clip in figure.Clips)
            {
                var moments = clip.Frames.Select(pose => PosedFigure.At(figure, pose)).ToList();
                Assert.InRange(moments.Min(mesh => mesh.Bounds.Min.Y), clip.Name.StartsWith("GetUp") ? -0.05f : -0.01f, 0.01f);
                // These clips lead from one posture to another, so their last frame needn't match
                // the first.
                if (clip.Name is "StandToSit" or "SitToStand" || clip.Name.StartsWith("GetUp"))
                    continue;
                Assert.All(
                    moments[0].Positions.Zip(moments[^1].Positions),
                    p => Assert.InRange(Vector3.Distance(p.First, p.Second), 0, 0.001f));
            }
    }

    static Vector3[] ShoeAt(Figure figure, IReadOnlyList<SkeletonPose> frames, int step, int foot)
    {
        var frame = step / Between;
        // Step 19 lies in frame 2, at 3 / 8 = 0.375 of the way to frame 3.
        var part = step % Between / (float)Between;
        // The last step falls exactly on the last frame, which has no successor. The index is held
        // there, and the part is 0 anyway.
        var place = Matrix4x4.Lerp(PlaceOf(foot, frames[frame]), PlaceOf(foot, frames[Math.Min(frame + 1, frames.Count - 1)]), part);
        var rest = figure.Skeleton.Bones[foot].RestPosition;
        // Taking off the bone's rest position makes each vertex relative to the bone, which the
        // posed matrix then puts in place.
        return [.. figure.Mesh.Positions.Where((_, i) => figure.Mesh.Bones[i] == foot).Select(p => Vector3.Transform(p - rest, place))];

        Matrix4x4 PlaceOf(int bone, SkeletonPose pose)
        {
            var places = new Matrix4x4[figure.Skeleton.Count];
            figure.Skeleton.Place(pose, places);
            return places[bone];
        }
    }
}
