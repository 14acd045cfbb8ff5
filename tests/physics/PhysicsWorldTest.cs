using System.Numerics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class PhysicsWorldTest
{
    sealed class Notes : SceneComponent
    {
        public readonly List<Contact> Hits = [];
        public readonly List<Collider> Entered = [];
        protected override void CollisionBegan(Contact contact) => Hits.Add(contact);
        protected override void TriggerEntered(Collider other) => Entered.Add(other);
    }

    static SceneObject Crate(Scene scene, Vector3 position, float mass = 100)
    {
        var o = scene.Create("crate");
        o.Transform.Position = position;
        o.Add<BoxCollider>();
        o.Add<Body>(b => b.Mass = mass);
        o.Add<Notes>();
        return o;
    }

    static void Run(Host host, float seconds, float frame = 1 / 60f) => host.StepFor(seconds, frame);

    [Fact]
    public void A_crate_lands_on_a_mesh_once_slides_over_its_triangles_and_comes_to_rest()
    {
        using var host = new Host();
        var scene = host.Load("Test", s => Grounds.Flat(s, 40, 20));
        var crate = Crate(scene, new Vector3(0, 3, 0));
        crate.Get<Body>()!.Velocity = new Vector3(0, 0, 6);
        Run(host, 6);

        var hit = Assert.Single(crate.Get<Notes>()!.Hits);
        Assert.InRange(hit.RelativeVelocity.Y, 6f, 7.5f);
        Assert.InRange(hit.Normal.Y, 0.95f, 1.01f);
        Assert.InRange(hit.Impulse, 500, 900);
        Assert.InRange(crate.Transform.Position.Y, 0.47f, 0.52f);
        Assert.InRange(crate.Transform.Position.Z, 4, 15);
        Assert.True(crate.Get<Body>()!.Velocity.Length() < 0.01f);
    }

    [Fact]
    public void Triggers_layers_rays_and_casts_find_the_right_colliders()
    {
        using var host = new Host();
        SceneObject zone = null!, wall = null!;
        var scene = host.Load("Test", s =>
        {
            Grounds.Flat(s, 40, 4);
            zone = s.Create("zone");
            zone.Transform.Position = new Vector3(0, 1, 5);
            zone.Add<BoxCollider>(c =>
            {
                c.Size = new Vector3(2);
                c.IsTrigger = true;
            });
            zone.Add<Notes>();
            wall = s.Create("wall");
            wall.Transform.Position = new Vector3(0, 1, 10);
            wall.Layer = Layers.Props;
            wall.Add<BoxCollider>(c => c.Size = new Vector3(10, 2, 1));
        });
        var physics = PhysicsWorld.Of(host);
        physics.SetCollision(Layers.Default, Layers.Props, false);
        var crate = Crate(scene, new Vector3(0, 0.5f, 0));
        crate.Get<Body>()!.Friction = 0;
        crate.Get<Body>()!.Velocity = new Vector3(0, 0, 8);
        Run(host, 2);

        Assert.Single(zone.Get<Notes>()!.Entered);
        Assert.Single(crate.Get<Notes>()!.Entered);
        Assert.True(crate.Transform.Position.Z > 11, "The crate still collides with the ignored layer.");

        Assert.True(physics.Raycast(new Vector3(0, 1, 0), Vector3.UnitZ, 50, out var hit));
        Assert.Equal((wall.Get<BoxCollider>(), 9.5f), (hit.Collider, MathF.Round(hit.Distance, 3)));
        Assert.False(physics.Raycast(new Vector3(0, 1, 0), Vector3.UnitZ, 50, out _, Layers.Mask(Layers.Ground)));
        Assert.True(physics.Raycast(new Vector3(3, 5, 3), -Vector3.UnitY, 50, out hit));
        Assert.Equal((5f, 1f), (hit.Distance, hit.Normal.Y));
        Assert.False(physics.Raycast(new Vector3(3, -5, 3), Vector3.UnitY, 50, out _), "The ray has hit the back of a mesh.");
        Assert.True(physics.CastBox(new Vector3(0, 1.2f, 0), new Vector3(2, 2, 2), Quaternion.Identity, Vector3.UnitZ, 50, out hit));
        Assert.InRange(hit.Distance, 8.49f, 8.51f);
        Assert.True(physics.CastBall(new Vector3(3, 5, 3), 1, -Vector3.UnitY, 50, out hit));
        Assert.InRange(hit.Distance, 3.99f, 4.01f);
    }

    /// <summary>
    /// Where a ray hits a box or a ball is calculated by a formula. Where a moving ball hits them is searched by the physics solver, so it
    /// is a good check.
    /// </summary>
    [Fact]
    public void Rays_hit_turned_and_stretched_shapes_where_a_tiny_ball_does()
    {
        using var host = new Host();
        var random = new Random(3);
        Vector3 Any(float most) => most * (2 * new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - Vector3.One);
        host.Load("Test", s =>
        {
            var body = s.Create("body");
            body.Add<Body>(b => b.IsKinematic = true);
            for (var i = 0; i < 60; i++)
            {
                var o = s.Create("shape", body);
                o.Transform.Position = Any(8);
                o.Transform.Rotation = Rotations.Euler(random.Next(360), random.Next(360), random.Next(360));
                o.Transform.LocalScale = Vector3.One + Any(0.5f);
                if (i % 3 == 0)
                    o.Add<CapsuleCollider>(c => (c.Center, c.Height) = (Any(1), i % 2 + 1));
                else
                    o.Add<BoxCollider>(c => (c.Center, c.Size) = (Any(1), new Vector3(2) + Any(1.9f)));
            }
        });
        host.Step(0.02f);
        var physics = PhysicsWorld.Of(host);
        var hits = 0;
        for (var i = 0; i < 500; i++)
        {
            var from = Any(20);
            var direction = Any(8) - from;
            var isHit = physics.Raycast(from, direction, 30, out var hit);
            Assert.Equal(physics.CastBall(from, 0.001f, direction, 30, out var touch), isHit);
            Assert.Same(touch.Collider, hit.Collider);
            Assert.Equal(0, Vector3.Dot(hit.Point - touch.Point, touch.Normal), 0.005f);
            Assert.Equal(0, Vector3.Distance(hit.Normal, touch.Normal), 0.05f);
            hits += isHit ? 1 : 0;
        }
        Assert.InRange(hits, 150, 350);
    }

    [Fact]
    public void A_shift_of_the_origin_wakes_no_body_and_moves_all_together()
    {
        using var host = new Host();
        var scene = host.Load("Test", s => Grounds.Flat(s, 40, 4));
        var sleeper = Crate(scene, new Vector3(3, 0.5f, 3));
        Run(host, 4);
        var offset = new Vector3(-3000, 0, 1500);
        foreach (var root in scene.Roots)
            root.Transform.Position += offset;
        PhysicsWorld.Of(host).ShiftOrigin(offset);
        var before = sleeper.Transform.Position;
        Run(host, 2);

        Assert.True(Vector3.Distance(before, sleeper.Transform.Position) < 0.002f);
        Assert.True(PhysicsWorld.Of(host).Raycast(offset + new Vector3(5, 3, 5), -Vector3.UnitY, 10, out var hit));
        Assert.Equal(3f, hit.Distance, 0.001f);
        var falling = Crate(scene, offset + new Vector3(-5, 2, -5));
        Run(host, 2);
        Assert.InRange(falling.Transform.Position.Y, 0.47f, 0.52f);
    }

    [Theory]
    [InlineData(10), InlineData(60), InlineData(144)]
    public void A_body_is_drawn_smoothly_between_steps_and_stays_where_it_is_placed(int framesPerSecond)
    {
        using var host = new Host();
        var scene = host.Load("Test", _ => { });
        PhysicsWorld.Of(host).Gravity = Vector3.Zero;
        var crate = Crate(scene, Vector3.Zero);
        crate.Get<Body>()!.Velocity = new Vector3(10, 0, 0);
        Run(host, 0.2f, 1f / framesPerSecond);
        for (var i = 0; i < 30; i++)
        {
            var x = crate.Transform.Position.X;
            host.Step(1f / framesPerSecond);
            Assert.Equal(10f / framesPerSecond, crate.Transform.Position.X - x, 0.005f);
        }
        crate.Transform.Position = new Vector3(0, 50, 0);
        host.Step(1f / framesPerSecond);
        Assert.Equal(50f, crate.Transform.Position.Y, 0.001f);
        Assert.InRange(crate.Transform.Position.X, 0, 1.3f);
    }
}
