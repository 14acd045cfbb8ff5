using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Does somebody who is thrown fall like a person?</summary>
public class FallTest
{
    /// <param name="push">On each of the 11 bodies, in newton seconds: a truck gives 10 to 20.</param>
    [Theory]
    [InlineData("Tall", 0, 0)]
    [InlineData("Tall", 10, 90)]
    [InlineData("Slight", 20, 180)]
    [InlineData("Stout", 20, 270)]
    public void A_body_stays_whole_and_comes_to_rest_on_the_ground(string build, float push, float yaw)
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
        Body[] limbs = [.. bones.Select(bone => bone.Object.Get<Body>()).OfType<Body>()];
        host.Step(0.02f);
        foreach (var limb in limbs)
        {
            limb.IsSimulated = true;
            limb.AddImpulse(Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(yaw)) * push);
        }
        for (var time = 0f; time < 6; time += 0.02f)
        {
            host.Step(0.02f);
            foreach (var limb in limbs)
            {
                // An arm between the ground and the body that falls on it sinks in for a moment.
                Assert.InRange(limb.WorldCenterOfMass.Y, -0.06f, 2);
                if (limb.Get<LimbJoint>() is not { } joint) continue;
                var socket = joint.ConnectedBody!.Position + Vector3.Transform(joint.ConnectedAnchor, joint.ConnectedBody.Rotation);
                Assert.True(Vector3.Distance(limb.Position, socket) < 0.12f, $"{limb.Object.Name} has come off after {time:f2} s");
            }
        }
        Assert.All(limbs, limb => Assert.InRange(limb.WorldCenterOfMass.Y, 0.01f, 0.6f));
        Assert.All(limbs, limb => Assert.InRange(limb.Velocity.Length(), 0, 0.1f));
    }
}
