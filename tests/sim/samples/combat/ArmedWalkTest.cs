/*
 * Checks how an armed character on foot walks, aims, climbs, falls and gives way. Each test puts
 * gangsters and boxes into an ArmedPeople world, sets Direction and Aim on its Player, lets time
 * pass with Step and then reads the character's transform and animator. xUnit makes a new instance
 * of the class for each test case, so no case sees the world of another, and Dispose ends that
 * world afterwards.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class ArmedWalkTest : IDisposable
{
    readonly ArmedPeople people = new();

    /// <summary>
    /// Angles are in degrees to the right of north. Without an aim, the character looks where he walks. The last two numbers tell how much
    /// the legs walk forwards and to the left, as the character sees it.
    /// </summary>
    [Theory]
    [InlineData(90, null, 1, 4, 1, 0)]
    [InlineData(0, 0, 1, 4, 1, 0)]
    [InlineData(0, 90, 1, 4, 1, 1)]
    [InlineData(95, 0, 1, 4, 1, -1)]
    [InlineData(180, 0, 1, 2.8f, -1, 0)]
    [InlineData(135, 0, 1, 2.8f, -1, 0.5f)]
    [InlineData(0, null, 0.2f, 0.49f, 0.3f, 0)]
    public void A_character_walks_in_one_direction_and_aims_in_another(
        float direction,
        int? aim,
        float strength,
        float speed,
        float ahead,
        float side)
    {
        var npc = people.Gangster(Vector3.Zero);
        people.Step(0.2f);
        people.Player.Direction = Direction(direction) * strength;
        people.Player.Aim = aim is { } degrees ? Direction(degrees) : Vector3.Zero;
        // Two seconds let the speed and the leg values settle, so that the distance walked in the
        // next second equals the speed.
        people.Step(2);
        var start = npc.Transform.Position;
        people.Step(1);
        var walked = npc.Transform.Position - start;
        Assert.Equal(speed, walked.Length(), 0.05f);
        // A dot product above 0.999 allows an error of about 2.6 degrees.
        Assert.True(Vector3.Dot(walked.Normalized(), Direction(direction)) > 0.999f);
        Assert.True(Vector3.Dot(npc.Transform.Forward, Direction(aim ?? direction)) > 0.999f);
        Assert.Equal(ahead, npc.Animator!.GetFloat(NameHash.Of("yInput")), 0.01f);
        Assert.Equal(side, npc.Animator.GetFloat(NameHash.Of("xInput")), 0.01f);
        Assert.Empty(people.Host.LogLines.Errors);
    }

    [Fact]
    public void A_character_climbs_kerbs_slides_along_walls_and_falls_from_edges()
    {
        people.AddBox(new(-5, 0, 2), new(5, 0.3f, 20)); // a step
        people.AddBox(new(-5, 0.3f, 6), new(3, 0.8f, 7)); // too high
        var npc = people.Gangster(Vector3.Zero);
        var controller = npc.Get<CharacterController>()!;
        people.Player.Direction = Vector3.UnitZ;
        // Three seconds at a speed of 4 would take him to about z = 12, so it is the higher box
        // that stops him, 0.28 before its face at z = 6.
        people.Step(3);
        Assert.Equal(0.3f, npc.Transform.Position.Y, 0.01f);
        Assert.Equal(6 - 0.28f, npc.Transform.Position.Z, 0.05f);

        people.Player.Direction = Direction(60);
        // Half a second at a speed of 4 is a way of 2. Sliding keeps the part along the wall, 2 *
        // sin 60° = 1.73, and loses the part towards it.
        people.Step(0.5f);
        Assert.Equal(6 - 0.28f, npc.Transform.Position.Z, 0.05f);
        Assert.Equal(2 * MathF.Sin(Rotations.Radians(60)), npc.Transform.Position.X, 0.3f);

        people.Player.Direction = Vector3.UnitX;
        // From about x = 1.7 he gets beyond x = 7, past the end of the step at x = 5, so he must
        // come down to the ground.
        people.Step(1.5f);
        Assert.True(controller.IsGrounded);
        Assert.Equal(0, npc.Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void Two_keys_at_once_do_not_make_a_character_faster()
    {
        var input = new TopDownPCMotionInput(people.Services.Add<Camera>());
        people.Host.Input.Post(InputEvent.KeyDown(Key.W));
        people.Host.Input.Post(InputEvent.KeyDown(Key.D));
        people.Step(1);
        // Adding up both keys would give (1, 0, 1) with a length of 1.41, which is too far from
        // the unit vector to pass.
        Assert.True(Vector3.Distance(Direction(45), input.MovementInput) < 0.01f);
    }

    /// <summary>The car must neither hold the character fast nor lift him onto its roof.</summary>
    [Fact]
    public void A_character_steps_aside_when_a_car_appears_on_his_position()
    {
        var npc = people.Gangster(Vector3.Zero);
        people.Step(0.1f);
        people.AddBox(new(-0.5f, 0.2f, -3), new(1.5f, 1.5f, 2));
        people.Step(0.5f);
        // The side at x = -0.5 is the nearest way out of the box, so he has to end 0.28 to the
        // left of it.
        Assert.Equal(-0.5f - 0.28f, npc.Transform.Position.X, 0.05f);
        Assert.Equal(0, npc.Transform.Position.Y, 0.01f);
        people.Player.Direction = -Vector3.UnitX;
        people.Step(1);
        Assert.True(npc.Transform.Position.X < -3);
    }

    public void Dispose() => people.Dispose();

    /// <summary>
    /// Zero degrees is +Z and 90 degrees is +X. The result has length 1, so it can be scaled by a
    /// strength.
    /// </summary>
    static Vector3 Direction(float degrees) => Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(degrees));
}
