using System.Numerics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Bodies that other components park, move or hold back.</summary>
public class LedBodyTest
{
    sealed class Leads : SceneComponent
    {
        public Vector3 Speed;

        protected override void FixedStep()
        {
            var body = Get<Body>()!;
            body.MoveTo(body.Position + Speed * Host.Time.FixedDelta, body.Rotation);
        }
    }

    readonly Host host = new();
    readonly Scene scene;

    public LedBodyTest() => scene = host.Load("Test", s => Grounds.Flat(s, 40, 4));

    Body Crate(float y, float z = 0)
    {
        var o = scene.Create("crate");
        o.Transform.Position = new Vector3(0, y, z);
        o.Add<BoxCollider>();
        return o.Add<Body>(b => b.Mass = 100);
    }

    void Run(float seconds, float frame = 1 / 60f) => host.StepFor(seconds, frame);

    [Fact]
    public void A_constrained_body_moves_and_turns_only_where_it_is_free()
    {
        var crate = Crate(3);
        crate.Frozen = FrozenAxes.All - (int)(FrozenAxes.PositionX | FrozenAxes.RotationY);
        crate.AngularVelocity = new(1, 1, 1);
        crate.Velocity = new(2, 2, 2);
        Run(1);
        Assert.Equal((3, 0), (crate.Position.Y, crate.Position.Z));
        Assert.InRange(crate.Position.X, 1.5f, 2.1f);
        var turn = crate.Rotation.ToRotationVector();
        Assert.InRange(turn.Y, 0.5f, 1.1f);
        Assert.Equal((0, 0), (MathF.Round(turn.X, 3), MathF.Round(turn.Z, 3)));
        crate.Frozen = FrozenAxes.None;
        Run(2);
        Assert.InRange(crate.Position.Y, 0.4f, 0.8f);
    }

    /// <summary>The game used to crash when a body turned almost only about a constrained axis.</summary>
    [Fact]
    public void A_constrained_body_may_turn_by_next_to_nothing()
    {
        var crate = Crate(3);
        crate.Frozen = FrozenAxes.All - (int)FrozenAxes.RotationY;
        crate.AngularVelocity = new(1, 1e-25f, 0);
        Run(1);
        Assert.Equal(Quaternion.Identity, crate.Rotation);
    }

    [Fact]
    public void A_load_falls_when_its_car_leaves_the_simulation_and_collides_again_when_the_car_returns()
    {
        var below = Crate(0.5f);
        var above = Crate(1.5f);
        Run(2);
        Assert.InRange(above.Position.Y, 1.45f, 1.55f);

        below.IsSimulated = false;
        Run(2);
        Assert.InRange(above.Position.Y, 0.45f, 0.55f);
        Assert.False(PhysicsWorld.Of(host).Raycast(new(0, 5, 0), -Vector3.UnitY, 10, out var hit) && hit.Collider.Body == below);

        below.Transform.Position = new Vector3(0, 3, 0);
        below.IsSimulated = true;
        Run(2);
        Assert.InRange(below.Position.Y, 1.45f, 1.55f);
    }

    [Fact]
    public void A_move_that_was_asked_of_a_parked_body_is_not_made_when_it_returns()
    {
        var crate = Crate(0.5f);
        Run(0.5f);
        crate.MoveTo(new Vector3(0, 0.5f, 10), Quaternion.Identity);
        crate.IsSimulated = false;
        Run(0.1f);
        crate.MoveTo(new Vector3(0, 0.5f, 10), Quaternion.Identity);
        crate.Transform.Position = new Vector3(0, 0.5f, 3);
        crate.IsSimulated = true;
        Run(0.5f);
        Assert.Equal(3, crate.Position.Z, 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_body_that_is_moved_in_each_step_moves_smoothly_and_stays_after_the_last_move(bool isKinematic)
    {
        var led = Crate(0.5f);
        led.IsKinematic = isKinematic;
        led.GravityFactor = 0;
        var leads = led.Object.Add<Leads>(l => l.Speed = new Vector3(0, 0, 10));
        Run(0.2f, 1 / 144f);
        for (var i = 0; i < 50; i++)
        {
            var before = led.Transform.Position.Z;
            host.Step(1 / 144f);
            Assert.InRange(led.Transform.Position.Z - before, 0.06f, 0.08f);
        }
        leads.Enabled = false;
        Run(0.1f);
        var end = led.Position.Z;
        Run(1);
        Assert.Equal(end, led.Position.Z, 0.001f);
    }

    [Fact]
    public void Forces_damping_and_gravity_depend_on_time_and_an_ignored_pair_does_not_collide()
    {
        var floats = Crate(5);
        var falls = Crate(5, 10);
        floats.GravityFactor = 0;
        falls.GravityFactor = 0.5f;
        floats.LinearDamping = 1;
        floats.Velocity = new Vector3(2, 0, 0);
        Run(0.5f);
        Assert.InRange(floats.Velocity.X, 1.15f, 1.25f);
        Assert.Equal(0, floats.Velocity.Y, 0.001f);
        Assert.InRange(falls.Velocity.Y, -2.6f, -2.3f);

        var ghost = Crate(0.5f, -5);
        var wall = Crate(0.5f, -3);
        ghost.Friction = 0;
        ghost.Get<BoxCollider>()!.Ignore(wall.Get<BoxCollider>()!);
        ghost.Velocity = new Vector3(0, 0, 5);
        Run(1);
        Assert.True(ghost.Position.Z > -1);
        Assert.Equal(-3, wall.Position.Z, 0.01f);
    }
}
