/*
 * Checks which pedestrians a vehicle touches and what that does to their health. The first three
 * tests build a small world with only the systems they need and compare positions and sizes,
 * without physics. The last one bakes real bodies into a host's entity world, where physics events
 * report the contact. In both setups HasCollisionTag tells that a person is touched, and
 * ReactionCollisionSystem has to be there where a collision should cost health.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class PeopleHitByCarsTest
{
    /// <summary>
    /// Width, height and length: the car reaches 1 metre to each side of its middle and 2.2 metres
    /// to the front and back.
    /// </summary>
    static readonly Vector3 CarSize = new(2, 1.5f, 4.4f);
    static readonly Vector3 Place = new(22, 0, 33);

    /// <summary>
    /// The car is 2 metres wide, so 0 puts the person in its middle, 1.2 just 0.2 metres beside it,
    /// and 3 well clear. Only the first case costs health, and he dies of it only if the collision
    /// is deadly.
    /// </summary>
    [Theory]
    [InlineData(0, 10, true, true)]   // run over
    [InlineData(0, 10, false, false)] // thrown aside, and gets up again
    [InlineData(1.2f, 10, true, false)] // only brushed
    [InlineData(3, 10, true, false)]
    public void A_pedestrian_who_is_run_over_is_hurt(float besideCar, float speed, bool isDeadly, bool dies)
    {
        using var world = new PeopleWorld(isCrowd: false);
        // Without the temporary ragdoll a collision kills, and with it he is thrown aside and
        // survives.
        world.Add(new RagdollConfigReference { Config = new RagdollConfig { TemporalRagdoll = !isDeadly } });
        world.Create<CalculateCollisionSystem>();
        world.Create<ReactionCollisionSystem>();
        world.Create<HealthNoRagdollSystem>();
        var person = world.AddPerson(Place + new Vector3(besideCar, 0, 0), Place + new Vector3(besideCar, 0, 50));
        world.AddVehicle(Place, Vector3.UnitZ, CarSize, new Vector3(0, 0, speed));
        world.Step(3 * PeopleWorld.FrameTime);

        var health = world.Entities.Read<HealthComponent>(person);
        Assert.Equal(dies, !health.IsAlive);
        Assert.Equal(dies, world.Entities.IsEnabled<PooledEventTag>(person));
        // Even somebody who survives loses health, as long as the car really hit him.
        Assert.Equal(besideCar == 0, health.Value < health.MaxValue);

        // A person who already lies under the car must not be hurt again in each frame.
        world.Step(PeopleWorld.FrameTime);
        // The flag marks him as lying down while car and person stay as they are. His health must
        // then remain the same over three more frames.
        world.Entities.Write<HealthComponent>(person).TemporalRagdoll = true;
        var left = world.Entities.Read<HealthComponent>(person).Value;
        world.Step(3 * PeopleWorld.FrameTime);
        Assert.Equal(left, world.Entities.Read<HealthComponent>(person).Value);
    }

    /// <summary>
    /// A person with PhysicsVelocity gets his collisions from the physics, so the geometric search
    /// must skip him. Otherwise one contact could be counted twice.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_people_without_physics_bodies_are_searched_under_cars(bool hasBody)
    {
        using var world = new PeopleWorld(isCrowd: false);
        world.Create<CalculateCollisionSystem>();
        var person = world.AddPerson(Place, Place + new Vector3(0, 0, 50));
        if (hasBody)
            world.Entities.Add<PhysicsVelocity>(person);
        world.AddVehicle(Place, Vector3.UnitZ, CarSize);
        world.Step(3 * PeopleWorld.FrameTime);
        Assert.Equal(!hasBody, world.Entities.IsEnabled<HasCollisionTag>(person));
    }

    /// <summary>People used to walk through the tail of a bus, because its middle is farther away than that of any car.</summary>
    [Fact]
    public void The_end_of_a_bus_touches_people_like_any_car()
    {
        using var world = new PeopleWorld(isCrowd: false);
        world.Create<CalculateCollisionSystem>();
        // The bus is 12 metres long and lies along the x axis, so it covers x from 53.2 to 65.2.
        // The person stands 0.1 metres inside its end but 5.9 metres from its middle, while the
        // end of a car is only 2.2 metres away from the middle.
        var person = world.AddPerson(new Vector3(65.1f, 0, 35), new Vector3(65.1f, 0, 50));
        world.AddVehicle(new Vector3(59.2f, 0, 35), -Vector3.UnitX, new Vector3(2.5f, 3, 12));
        world.Step(3 * PeopleWorld.FrameTime);
        Assert.True(world.Entities.IsEnabled<HasCollisionTag>(person));
    }

    /// <summary>The damage depends on the impulse that the physics reports.</summary>
    [Theory]
    [InlineData(8, false)]
    [InlineData(0.3f, true)]
    public void A_pedestrian_with_a_physics_body_only_survives_a_slow_car(float speed, bool survives)
    {
        using var host = new Host();
        SceneObject authored = null!;
        host.Load("Street", scene => authored = scene.Create("Authored"));
        // The objects below this inactive parent serve only as input for the baking. What moves
        // and collides are the entities made from them.
        authored.SetActive(false);
        var world = DefaultWorldHolder.Of(host);
        var entities = world.Entities;
        entities.Add(entities.Create(), new RagdollConfigReference { Config = new RagdollConfig { TemporalRagdoll = false } });
        world.CreateAndAddSystemUnmanaged<PhysicsCollisionEventSystem>();
        world.CreateAndAddSystemUnmanaged<PhysicsCollisionStateSystem>();
        world.CreateAndAddSystemUnmanaged<ReactionCollisionSystem>();

        var car = AddBody(1200, CarSize, Place);
        entities.Add<CarCollisionComponent>(car);
        entities.Write<PhysicsVelocity>(car).Linear = new(0, 0, speed);
        // The front of the car is at 2.2 metres and the near side of the person at 2.4 - 0.15 =
        // 2.25, which leaves a gap of 0.05. Even at 0.3 metres per second the car closes it in
        // about 0.17 seconds, within the first half second.
        var person = AddBody(75, new(0.5f, 1.8f, 0.3f), Place + new Vector3(0, 0, 2.4f));
        entities.Add(person, ComponentType.Of<AliveTag>(), ComponentType.Of<CollisionComponent>());
        entities.Add(person, new HealthComponent(1000));
        // The tag starts disabled, so finding it enabled later proves that a system has reported
        // the contact.
        entities.AddDisabled<HasCollisionTag>(person);
        Step(0.5f);
        Assert.True(entities.IsEnabled<HasCollisionTag>(person));
        Assert.Equal(survives, entities.Read<HealthComponent>(person).IsAlive);

        // With the car far away the contact ends, and the tag must be switched off again.
        entities.Write<LocalTransform>(car).Position = new(0, 0, -100);
        Step(0.5f);
        Assert.False(entities.IsEnabled<HasCollisionTag>(person));

        Entity AddBody(float mass, Vector3 size, Vector3 place)
        {
            var o = authored.Scene.Create("Body", authored);
            o.Transform.Position = place;
            o.Add<BoxCollider>(c =>
            {
                c.Size = size;
                c.Center = new(0, size.Y / 2, 0);
            });
            o.Add<Body>(b =>
            {
                b.Mass = mass;
                // Without gravity the bodies need no ground, and the car's push is the only thing
                // that acts on them.
                b.GravityFactor = 0;
            });
            using var baking = new SceneBaking();
            baking.Bake(o);
            var baked = baking.EntityOf(o);
            // Copying into the world creates new entities. The returned map leads from the baked
            // entity to its copy, and only the copy is valid in this world.
            return entities.CopyFrom(baking.Finish())[baked];
        }

        void Step(float seconds)
        {
            for (; seconds > 0; seconds -= PeopleWorld.FrameTime)
                host.Step(PeopleWorld.FrameTime);
        }
    }
}
