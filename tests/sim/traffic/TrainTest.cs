/*
 * Checks trains that run on the paths of ordinary streets: how wagons follow, how a train gets
 * wagons when it spawns, and what happens where the rails end. CreateRailway adds the train
 * systems to a traffic world. Trains then come from AddTrain, which assembles the entities by
 * hand, or from BakeTrain, which bakes a template whose wagons are only created once an instance
 * is in the world. In both cases the leading carriage gets the start of the route and owns the
 * buffer of wagons.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrainTest
{
    const int Second = 50;
    /// <summary>
    /// Differs from the coach's 1 and from the 0 that the train itself keeps, so the number tells
    /// which kind of wagon was spawned.
    /// </summary>
    const int FreightNumber = 2;
    /// <summary>
    /// Free space in metres between two carriages, as opposed to the distance between their
    /// centres.
    /// </summary>
    const float Gap = 0.5f;

    /// <summary>The train circles a block on its streets, which serve as rails here.</summary>
    [Fact]
    public void Wagons_stay_on_the_rails_and_keep_their_distance_lap_after_lap()
    {
        using var traffic = CreateRailway();
        var street = new TestTown(traffic, columns: 2, rows: 2, lit: false).Streets[0];
        var route = new TestRoute(traffic, street);
        var train = AddTrain(traffic, route, street, wagons: 3);

        var visited = new HashSet<int>();
        float farthestOff = 0, worstGap = 0;
        // The checks start with the first step, so the wagons must have taken their places by
        // then.
        for (var i = 0; i < 120 * Second; i++)
        {
            traffic.Step();
            foreach (var carriage in train)
            {
                var path = traffic.Entities.Read<TrafficPathComponent>(carriage).CurrentGlobalPathIndex;
                visited.Add(path);
                var place = TestCar.PlaceOf(traffic, carriage);
                // The distance is taken to the nearest path of the whole route and not to the
                // carriage's current one, so a change of path at a junction doesn't count as an
                // error.
                farthestOff = Math.Max(
                    farthestOff,
                    route.Paths.Min(rail => Vector3.Distance(place, traffic.Graph.GetClosestPoint(rail, place))));
            }
            for (var wagon = 1; wagon < train.Length; wagon++)
            {
                // This is the straight distance between centres less one car length. In a bend it
                // is shorter than the way along the rails, which is one reason why the limit below
                // is wide.
                var gap =
                    Vector3.Distance(TestCar.PlaceOf(traffic, train[wagon]), TestCar.PlaceOf(traffic, train[wagon - 1])) - TestCar.Length;
                // The absolute value catches wagons that run up as well as wagons that fall
                // behind. With a limit of 0.9 m, gaps between -0.4 and 1.4 m pass.
                worstGap = Math.Max(worstGap, Math.Abs(gap - Gap));
            }
        }
        // Equality works both ways: no path of the route may be left out, and no carriage may
        // stray onto another path. Both sides are sorted because a set has no order to rely on.
        Assert.Equal(route.Paths.Order(), visited.Order());
        Assert.True(farthestOff < 0.15f, $"A carriage was {farthestOff:0.00} m off its rail.");
        Assert.True(worstGap < 0.9f, $"A gap was wrong by {worstGap:0.00} m.");
    }

    [Fact]
    public void A_train_without_wagons_gets_some_of_its_kind_when_it_spawns()
    {
        using var traffic = CreateRailway();
        var street = new TestTown(traffic, columns: 2, rows: 2, lit: false).Streets[0];
        var route = new TestRoute(traffic, street);
        var template = BakeTrain(traffic, "Freight");
        var carriages = traffic.Entities.Query().All<TrainTag>();
        // The template is in the world by now, but the query must not count it as a carriage.
        Assert.Equal(0, carriages.Count);

        var lengths = new HashSet<int>();
        // The number of wagons varies between spawns, so one train would not show the whole range.
        for (var i = 0; i < 10; i++)
        {
            var train = traffic.Entities.Instantiate(template);
            TestCar.Place(traffic, train, street, 20);
            // The train is handed its route in the next line, so it must not ask for a next node
            // as well.
            traffic.Entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(train, false);
            traffic.Entities.Add(train, route.Start());
            traffic.Step(2 * Second);
            var ahead = train;
            foreach (var wagon in traffic.Entities.Buffer<TrafficWagonElement>(train))
            {
                // Freight wagons carry 2. A 1 would mean that the model name was ignored and a
                // coach was taken.
                Assert.Equal(FreightNumber, traffic.Entities.Read<CarNumber>(wagon.Entity).Value);
                // The centres may be one car length to one car length plus 1 m apart, which allows
                // gaps from 0 to twice the intended 0.5 m.
                Assert.InRange(
                    Vector3.Distance(TestCar.PlaceOf(traffic, wagon.Entity), TestCar.PlaceOf(traffic, ahead)),
                    TestCar.Length,
                    TestCar.Length + 2 * Gap);
                // The next wagon is measured against this one, so the buffer has to list the
                // wagons from front to back.
                ahead = wagon.Entity;
            }
            lengths.Add(carriages.Count);
            traffic.Entities.Destroy(train);
            // No step lies between the destruction and this count, so the wagons must vanish
            // together with their train.
            Assert.Equal(0, carriages.Count);
        }
        // Both lengths must turn up within the ten spawns, and no other may.
        Assert.Equal([3, 4], lengths.Order());
    }

    [Fact]
    public void Wagons_that_would_stand_beyond_the_end_of_the_rails_are_left_out()
    {
        using var traffic = CreateRailway();
        var street = new TestTown(traffic, columns: 2, rows: 2, lit: false).Streets[0];
        var route = new TestRoute(traffic, street);
        // Without its connections the street has nothing behind its start, so the rails end there
        // instead of closing the loop.
        traffic.Graph.allConnectedByPaths.Clear(street);
        // With L as the car length, the leading carriage stands at 2L. The first wagon then
        // belongs at L - 0.5 m, which is still on the street, but the second would be at -1 m and
        // the third farther back.
        var train = AddTrain(traffic, route, street, wagons: 3, metres: 2 * TestCar.Length);
        traffic.Step(10 * Second);
        Assert.Equal([true, true, false, false], train.Select(traffic.Entities.Exists));
        // The buffer has to shrink too, or it would still refer to the two destroyed wagons.
        Assert.Equal(1, traffic.Entities.Buffer<TrafficWagonElement>(train[0]).Length);
        // The wagon that is left must have travelled along with the train and not stayed near the
        // start.
        Assert.True(Vector3.Distance(traffic.Graph.GetStartPosition(street), TestCar.PlaceOf(traffic, train[1])) > 20);
    }

    static TrafficWorld CreateRailway()
    {
        var traffic = new TrafficWorld();
        // The rail settings are reached through an entity, which is created before the train
        // systems are added.
        traffic.Entities.Add(traffic.Entities.Create(), new TrafficRailConfigReference { Config = new TrafficRailConfig() });
        Add<TrafficFixedRouteSwitchTargetNodeSystem>();
        Add<TrafficTrainTargetSystem>();
        Add<TrainSpeedSystem>();
        Add<TrafficWagonSyncSystem>();
        Add<TrafficWagonRuntimeSpawnSystem>();
        Add<TrafficWagonInitSystem>();
        Add<TrainMovementSystem>();
        return traffic;

        void Add<TSystem>() where TSystem : EntitySystem =>
            traffic.World.CreateAndAddSystemUnmanaged<TSystem>();
    }

    /// <summary>Registers two kinds of wagons, and returns the template of a train that uses one of them.</summary>
    static Entity BakeTrain(TrafficWorld traffic, string wagons)
    {
        using var host = new Host();
        SceneObject registry = null!, train = null!;
        host.Load("Line", scene =>
        {
            // The empty slot is deliberate input: a gap in the list must not keep the kind behind
            // it from being found.
            registry = scene.Create("Wagons").Add<TrafficWagonTemplateAuthoring>(w =>
                w.wagonTemplates = [Wagon("Coach", 1), null, Wagon("Freight", FreightNumber)]).Object;
            train = scene.Create("Train");
            train.Add<CarriageAuthoring>();
            train.Add<TrafficParentWagonAuthoring>(t =>
            {
                t.wagonOffset = Gap;
                t.runtimeWagon = true;
                t.wagonModel = wagons;
            });
        });
        using var baking = new SceneBaking(typeof(TrafficWagonTemplateAuthoring).Assembly, typeof(CarriageAuthoring).Assembly);
        // Baking happens in a world of its own, which is given a reference to the traffic world's
        // settings. This entity gets copied along with the rest, so it is removed again below to
        // keep the settings a singleton.
        var settings = baking.Entities.Create();
        baking.Entities.Add(settings, traffic.Entities.Singleton<TrafficCommonSettingsConfigBlobReference>());
        baking.Bake(registry);
        var template = baking.BakeTemplate(train);
        // Entities of the baking world mean nothing in the traffic world. The result of the copy
        // maps one to the other, and the template must be looked up in it.
        var copies = traffic.Entities.CopyFrom(baking.Finish());
        traffic.Entities.Destroy(copies[settings]); // the world has them already
        return copies[template];
    }

    static Template Wagon(string model, int number) => new(model, o =>
    {
        o.Add<CarriageAuthoring>(c => c.Number = number);
        o.Add<TrafficWagonAuthoring>(w => w.WagonModel = model);
    });

    struct CarNumber
    {
        public int Value;
    }

    sealed class CarriageAuthoring : SceneComponent
    {
        public int Number;
    }

    /// <summary>
    /// Gives a baked carriage the parts of a test car, then turns it from default traffic into a
    /// vehicle on a fixed route, as AddTrain does by hand. AddTo comes first because the tag to be
    /// removed has to be there.
    /// </summary>
    sealed class CarriageBaker : Baker<CarriageAuthoring>
    {
        protected override void Bake(CarriageAuthoring authored)
        {
            var carriage = GetEntity();
            TestCar.AddTo(Entities, carriage);
            Entities.Remove<TrafficDefaultTag>(carriage);
            AddComponent<TrafficFixedRouteTag>(carriage);
            AddComponent(carriage, new CarNumber { Value = authored.Number });
        }
    }

    /// <summary>
    /// Returns the carriages from front to back, with the leading one at index 0. It needs the
    /// systems of CreateRailway to move them.
    /// </summary>
    static Entity[] AddTrain(TrafficWorld traffic, TestRoute route, int street, int wagons, float metres = 20)
    {
        var entities = traffic.Entities;
        // The carriages start on the same spot. Moving the wagons back to their places is left to
        // the initialization that TrainWagonInitTag requests for the leading carriage.
        Entity[] train = [.. Enumerable.Range(0, wagons + 1).Select(_ => traffic.AddCar(street, metres))];
        var buffer = new DynamicBuffer<TrafficWagonElement>();
        for (var i = 0; i < train.Length; i++)
        {
            entities.Remove<TrafficDefaultTag>(train[i]);
            entities.Add<TrafficFixedRouteTag>(train[i]);
            entities.Add<TrainTag>(train[i]);
            entities.Add<TrafficCustomTargetingTag>(train[i]);
            entities.Add<TrafficCustomLocomotion>(train[i]);
            entities.SetEnabled<TrafficCustomMovementTag>(train[i], true);
            entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(train[i], false);
            // The carriages form a chain towards the front: 3 points to 2, 2 to 1, 1 to 0, and the
            // leading one to nothing.
            entities.Add(train[i], new TrainComponent { IsParent = i == 0, NextEntity = i == 0 ? Entity.Null : train[i - 1] });
            if (i == 0)
                continue;
            // Unlike NextEntity, the owner is the leading carriage for every wagon.
            entities.Add(train[i], new TrafficWagonComponent { OwnerEntity = train[0] });
            entities.Add<TrailerEntityTag>(train[i]);
            // Only the leading carriage keeps its input reader; the wagons follow it.
            entities.Remove<VehicleInputReader>(train[i]);
            // The buffer leaves out the leading carriage, so a train of four has three elements,
            // in order from the front.
            buffer.Add(new TrafficWagonElement { Entity = train[i] });
        }
        entities.Add<TrainParentTag>(train[0]);
        entities.Add<TrainWagonInitTag>(train[0]);
        entities.Add(train[0], new TrainDataComponent { WagonOffset = Gap });
        entities.Add(train[0], buffer);
        // The route goes to the leading carriage alone.
        entities.Add(train[0], route.Start());
        entities.Write<TrafficSettingsComponent>(train[0]).BrakePower = 3;
        return train;
    }
}
