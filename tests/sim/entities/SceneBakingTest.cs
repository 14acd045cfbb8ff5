/*
 * Tests how scene objects are turned into entities. Bakers translate authoring components, baking
 * systems then work on the result, and Finish returns the entities without what was needed only
 * while baking. Nothing here registers the bakers and the system: SceneBaking gets the assembly
 * that contains them. The first test copies the result into a world and creates cars from the
 * template, the second checks the tags that alter what baking leaves behind.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Xunit;

namespace Streethaul.Tests.Sim;

public class SceneBakingTest
{
    struct CarTag;
    struct WheelOf { public Entity Car; }
    [BakingOnly] struct Unfinished;

    sealed class CarAuthoring : SceneComponent;
    sealed class WheelAuthoring : SceneComponent
    {
        public CarAuthoring? Car;
    }

    sealed class CarBaker : Baker<CarAuthoring>
    {
        protected override void Bake(CarAuthoring authored)
        {
            AddComponent<CarTag>(GetEntity());
            AddComponent<Unfinished>(GetEntity());
            // An extra entity that exists only while the scene is baked; the test counts the
            // templates to see that it is gone.
            AddComponent<BakingOnlyEntity>(CreateAdditionalEntity());
        }
    }

    sealed class WheelBaker : Baker<WheelAuthoring>
    {
        /// <summary>
        /// GetEntity turns the reference to a scene component into the entity of its object, which
        /// later lets each copied wheel name its own car.
        /// </summary>
        protected override void Bake(WheelAuthoring authored) => AddComponent(GetEntity(), new WheelOf { Car = GetEntity(authored.Car) });
    }

    struct Finished;

    sealed class FinishingSystem : BakingSystem
    {
        protected override void OnUpdate()
        {
            // The baked car is a template, which a query leaves out unless WithTemplates is
            // called. The array is taken first, because adding a component changes what the loop
            // would walk through.
            foreach (var entity in Entities.Query().All<Unfinished>().WithTemplates().ToArray())
                Entities.Add<Finished>(entity);
        }
    }

    [Fact]
    public void An_authored_car_becomes_a_template_whose_wheels_move_with_each_copy()
    {
        using var host = new Host();
        CarAuthoring car = null!;
        host.Load("Test", s =>
        {
            var depot = s.Create("depot");
            // The depot, the car's position and its rotation are values that must not show up in
            // the wheels of the copies.
            depot.Transform.Position = new(1000, 0, 0);
            var body = s.Create("car", depot);
            body.Transform.Position = new(10, 0, 5);
            body.Transform.Rotation = Rotations.Euler(0, 90, 0);
            car = body.Add<CarAuthoring>();
            var wheel = s.Create("wheel", body);
            wheel.Transform.LocalPosition = new(0, 0, 2);
            wheel.Add<WheelAuthoring>(w => w.Car = car);
        });
        using var baking = new SceneBaking(typeof(SceneBakingTest).Assembly);
        // The parent gets an entity as well, but must not become a part of the template.
        baking.EntityOf(car.Object.Transform.Parent!.Object);
        baking.BakeTemplate(car.Object);

        using var world = Streethaul.Sim.DefaultWorldHolder.Create();
        world.Entities.CopyFrom(baking.Finish());
        var template = world.Entities.Query().All<CarTag>().WithTemplates().Single();
        // Finished shows that the system saw Unfinished before that component was dropped.
        Assert.True(world.Entities.Has<Finished>(template) && !world.Entities.Has<Unfinished>(template));
        // The car and its wheel.
        Assert.Equal(2, world.Entities.All().Count(world.Entities.Has<EntityTemplate>));

        var cars = new[] { world.Entities.Instantiate(template), world.Entities.Instantiate(template) };
        world.Entities.Write<LocalTransform>(cars[0]) = LocalTransform.At(new(100, 0, 0), Quaternion.Identity);
        world.Entities.Write<LocalTransform>(cars[1]) = LocalTransform.At(new(200, 0, 0), Quaternion.Identity, scale: 3);
        // The wheels get their LocalToWorld from their cars in this update, so it has to follow
        // the new positions.
        world.Update(0.02f);
        var wheels = world.Entities.Query().All<WheelOf>().ToArray();
        Assert.Equal(cars, wheels.Select(wheel => world.Entities.Read<WheelOf>(wheel).Car));
        // The wheel sits 2 in front of its car, and the scale of the second car makes that 3 * 2 =
        // 6.
        Assert.Equal(
            [new Vector3(100, 0, 2), new Vector3(200, 0, 6)],
            wheels.Select(wheel => world.Entities.Read<LocalToWorld>(wheel).Position));
    }

    sealed class ShadowAuthoring : SceneComponent;

    /// <summary>Removes the baked body, and keeps the entity although it is marked as needed only while the scene is baked.</summary>
    sealed class ShadowBaker : Baker<ShadowAuthoring>
    {
        protected override void Bake(ShadowAuthoring authored)
        {
            AddComponent<Streethaul.Sim.RemovePhysicsTag>(GetEntity());
            AddComponent<Streethaul.Sim.PreventBakingOnly>(GetEntity());
            // On its own this would drop the entity from the result; PreventBakingOnly overrules
            // it.
            AddComponent<BakingOnlyEntity>(GetEntity());
        }
    }

    [Fact]
    public void A_baker_can_remove_a_baked_body_and_keep_an_entity_that_others_would_remove()
    {
        using var host = new Host();
        SceneObject shadow = null!;
        host.Load("Test", s => shadow = s.Create("shadow").Add<Body>().Object.Add<ShadowAuthoring>().Object);
        // The assembly that declares RemovePhysicsTag is passed as well, in addition to the one
        // with the baker.
        using var baking = new SceneBaking(typeof(SceneBakingTest).Assembly, typeof(Streethaul.Sim.RemovePhysicsTag).Assembly);
        baking.Bake(shadow);
        // Asked for before Finish, and the same handle must still be valid in the finished
        // entities.
        var baked = baking.EntityOf(shadow);
        var entities = baking.Finish();
        Assert.True(entities.Exists(baked));
        Assert.False(entities.Has<PhysicsCollider>(baked) || entities.Has<PhysicsVelocity>(baked));
    }
}
