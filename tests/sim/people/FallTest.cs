/*
 * Checks the physics of people in two ways. The first test puts a body on a person's bones, pushes
 * each limb and steps the host by hand, testing all limbs after every step and once more at the
 * end. The second builds a mannequin that carries ragdoll parts beside its own body, has the parts
 * removed, and reads the size that a debug component logs.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Ragdolls must fall like a person.</summary>
public class FallTest
{
    /// <param name="push">Impulse on each of the 11 bodies, in newton seconds: a truck gives 10 to 20.</param>
    [Theory]
    [InlineData("Tall", 0, 0)]
    [InlineData("Tall", 10, 90)]
    [InlineData("Slight", 20, 180)]
    [InlineData("Stout", 20, 270)]
    public void A_ragdoll_stays_whole_and_comes_to_rest_on_the_ground(string build, float push, float yaw)
    {
        using var host = new Host();
        Transform[] bones = [];
        var skin = PersonLooks.All.ToList().FindIndex(look => look.Build.Name == build);
        host.Load("Test", scene =>
        {
            Grounds.Flat(scene, 50, 10);
            bones = BoneObjects.Add(scene.Create("Person"), People.Figures[skin].Skeleton);
            PersonLimbs.Add(bones, PersonLooks.All[skin].Build);
        });
        // Bones without a body give null here, and OfType drops them, so the push and the checks
        // concern only real bodies.
        Body[] limbs = [.. bones.Select(bone => bone.Object.Get<Body>()).OfType<Body>()];
        host.Step(0.02f);
        foreach (var limb in limbs)
        {
            limb.IsSimulated = true;
            limb.AddImpulse(Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(yaw)) * push);
        }
        // At 0.02 s a step, this is about 300 steps. The joints are checked in each of them, since
        // a limb could come loose and spring back before the end.
        for (var time = 0f; time < 6; time += 0.02f)
        {
            host.Step(0.02f);
            foreach (var limb in limbs)
            {
                // An arm that is caught under the body sinks into the ground for a moment.
                Assert.InRange(limb.WorldCenterOfMass.Y, -0.06f, 2);
                if (limb.Get<LimbJoint>() is not { } joint)
                    continue;
                // The anchor is given in the space of the connected body, so it is turned by that
                // body's rotation and then moved to its position. The limb's own position must
                // stay within 12 cm of that point.
                var socket = joint.ConnectedBody!.Position + Vector3.Transform(joint.ConnectedAnchor, joint.ConnectedBody.Rotation);
                Assert.True(Vector3.Distance(limb.Position, socket) < 0.12f, $"{limb.Object.Name} is detached after {time:f2} s");
            }
        }
        Assert.All(limbs, limb => Assert.InRange(limb.WorldCenterOfMass.Y, 0.01f, 0.6f));
        Assert.All(limbs, limb => Assert.InRange(limb.Velocity.Length(), 0, 0.1f));
    }

    [Fact]
    public void A_mannequin_keeps_only_the_body_that_does_not_fall_and_logs_its_size()
    {
        using var host = new Host();
        SceneObject dummy = null!;
        host.Load("Test", scene =>
        {
            dummy = scene.Create("Dummy");
            dummy.Add<CapsuleCollider>();
            dummy.Add<Body>(static body => body.IsKinematic = true);
            PersonLimbs.Add(BoneObjects.Add(dummy, People.Figures[0].Skeleton), PersonLooks.All[0].Build);
            dummy.Add<RemoveRagdollHelper>();
            dummy.Add<MeshRendererInfoDebug>();
            var coat = scene.Create("Coat", dummy);
            coat.Transform.LocalScale = new(2);
            coat.Add<MeshRenderer>(static r => r.Mesh = new Mesh { Bounds = new Bounds(Vector3.Zero, new(0.5f, 1, 0.25f)) });
        });
        host.Step(0.02f);
        dummy.Get<RemoveRagdollHelper>()!.Remove();
        // The results of the removal are read only after one more step, when the helper itself
        // must be gone too.
        host.Step(0.02f);
        Assert.Same(dummy, Assert.Single(dummy.GetInChildren<Body>(includeInactive: true)).Object);
        Assert.Same(dummy, Assert.Single(dummy.GetInChildren<Collider>(includeInactive: true)).Object);
        Assert.Empty(dummy.GetInChildren<Joint>(includeInactive: true));
        Assert.Null(dummy.Get<RemoveRagdollHelper>());

        dummy.Get<MeshRendererInfoDebug>()!.ShowInfo();
        // The coat's bounds of 0.5, 1 and 0.25 are doubled by its scale of 2.
        Assert.Contains($"size = {new Vector3(1, 2, 0.5f)}", host.LogLines.Of(LogLevel.Info));
        Assert.Empty(host.LogLines.Errors);
    }
}
