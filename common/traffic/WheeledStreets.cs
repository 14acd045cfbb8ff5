/*
 * Lets the cars of an existing EntityWorld drive with physics, by attaching that world to a host
 * of its own. The constructor loads the ground, adds the vehicle systems and bakes Template, from
 * which TrafficWorld instantiates its cars. From then on time has to advance through Step, and
 * FindTouching reads the contacts from the host's physics.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Common;

/// <summary>Adds level ground to a <see cref="TrafficWorld"/>, and a template for cars with bodies and wheels.</summary>
sealed class WheeledStreets : IDisposable
{
    /// <summary>
    /// The navigation is made for one frame time, so the world should be stepped with the same one.
    /// </summary>
    public static TestTrafficValues ValuesAt(float frameTime)
    {
        var usual = new TestTrafficValues();
        return usual with
        {
            Destination = WheeledNavigation.For(frameTime),
            Common = usual.Common with
            {
                EntityType = EntityType.PureEntityCustomPhysics,
                PhysicsSimulation = Streethaul.Sim.Traffic.PhysicsSimulationType.CustomKelvo
            },
        };
    }

    /// <summary>
    /// The fixed seed gives each run the same random numbers.
    /// </summary>
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    /// <summary>
    /// The scene has to be loaded first, because Bake builds the car in it.
    /// </summary>
    public WheeledStreets(EntityWorld world)
    {
        host.Load("Streets", static scene =>
        {
            var ground = scene.Create("ground");
            ground.Layer = Layers.Ground;
            ground.Add<BoxCollider>(box =>
            {
                // The box is 10 m high and centred 5 m down, so its top lies at height 0. It
                // reaches 10 km from the origin each way.
                box.Center = new Vector3(0, -5, 0);
                box.Size = new Vector3(20_000, 10, 20_000);
            });
        });
        host.EntityWorld = world;
        TrafficInitializer.InitCustomVehicleSystems(world);
        world.CreateAndAddSystemUnmanaged<TrafficVehicleCustomInputSystem>();
        world.CreateAndAddSystemUnmanaged<TrafficSceneCollisionSystem>();
        Template = Bake(world.Entities);
    }

    public Entity Template { get; }

    public void Step(float seconds) => host.Step(seconds);

    /// <summary>
    /// A pair is noted only from the car with the lower index: 7 finds 9, but 9 skips 7. The list
    /// should therefore contain all cars of interest.
    /// </summary>
    public List<(Entity, Entity)> FindTouching(List<Entity> cars)
    {
        List<(Entity, Entity)> pairs = [];
        List<Contact> found = [];
        var physics = PhysicsWorld.Of(host);
        var entities = host.EntityWorld!.Entities;
        foreach (var car in cars)
        {
            if (entities.Read<PhysicsBody>(car).Value?.Get<Body>() is not { } body)
                continue;
            physics.FindTouching(body, found);
            // AddRange runs the query at once, so the list of contacts can be used again for the
            // next car.
            pairs.AddRange(from contact in found
                           let other = ColliderLink.EntityOf(contact.Other)
                           where other.Index > car.Index && entities.Exists(other) // the body of a removed car stays for a moment
                           select (car, other));
        }
        return pairs;
    }

    /// <summary>
    /// Authors a car under an inactive shelf, so that it does not take part in the scene itself,
    /// and turns it into an entity with the traffic components of TestCar.
    /// </summary>
    Entity Bake(EntityManager entities)
    {
        var scene = host.Scenes[0];
        var shelf = scene.Create("shelf");
        shelf.SetActive(false);
        var authored = scene.Create(new Template("car", static o =>
        {
            o.Layer = Layers.Traffic;
            EntityCars.AddChassis(o, EntityType.PureEntityCustomPhysics, CarKinds.Of(CarModels.Sedan));
        }), shelf);
        using var baking = new SceneBaking(typeof(VehicleAuthoring).Assembly);
        var baked = baking.BakeTemplate(authored);
        // The baked entity belongs to the baking's own world. CopyFrom returns a map from there to
        // the copies in this world, where the template has to be looked up.
        var car = entities.CopyFrom(baking.Finish())[baked];
        TestCar.AddTo(entities, car);
        entities.Add<TrafficSceneStuckInfoComponent>(car);
        return car;
    }

    /// <summary>The world is disposed of by its creator, so it is only detached here.</summary>
    public void Dispose()
    {
        host.EntityWorld = null;
        host.Dispose();
    }
}
