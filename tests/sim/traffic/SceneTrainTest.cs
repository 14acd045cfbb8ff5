/*
 * Runs a train of linked carriages on a whole town line, then tests a single carriage body in a
 * bare host and the links between authored objects in a yard. For the town, AddLine builds the
 * route and the station, while MakeTrain and MakeHull build the entity side and the scene side of
 * the same train from the same constants. The station field is filled while the town starts, so
 * the test can use it only after Start. The other two tests do without the line and that field.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>A train whose carriages are scene objects with physics, on a line from one end of a town to the other.</summary>
public class SceneTrainTest
{
    const int Wagons = 2;
    const float Length = 8, Gap = 0.5f;
    static readonly Vector3 size = new(2, 2, Length);

    TrainStation station = null!;

    static EntityManager Entities => TestTownScene.Entities;

    sealed class StopsAtOnce : TrainBehaviour
    {
        protected override bool ShouldWait() => false;
        protected override void ProcessStationComplete() { }
    }

    [Fact]
    public void A_train_pulls_its_wagons_along_the_rails_and_stops_at_its_station()
    {
        var town = new TestTownScene
        {
            Cars = 1,
            People = 1,
            Features = static features =>
            {
                features.TrafficPublicSupport = true;
                features.TrainSupport = true;
            },
            LineVehicle = new CarTemplatePair
            {
                Weight = 0,
                EntityTemplate = new Template("train", MakeTrain),
                HullTemplate = new Template("hull", MakeHull)
            },
            Roads = authored => AddLine(authored, new LitCross(authored)),
        };
        town.Start(seed: 1);
        // AddLine could give the station just an Id, because the entities of the route are made
        // when the town starts. The first node of the route becomes the place to stop.
        station.trainStationNode.SetEntity(
            Entities.Buffer<FixedRouteNodeElement>(Entities.Query().All<TrafficPublicRouteSettings>().Single())[0].TrafficNodeEntity);
        var departures = 0;
        station.TrainCompleted += _ => departures++;
        // Ten seconds to get going before anything is measured. A departure in this time counts
        // too, since the handler is already attached.
        for (var frame = 0; frame < 10 * 50; frame++)
            town.Host.Step(0.02f);

        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var train = Assert.Single(Entities.Query().All<TrainParentTag>().ToArray());
        // The train comes first and its wagons follow in order, so carriages[i - 1] below is the
        // one in front of carriage i.
        Entity[] carriages = [train, .. Entities.Buffer<TrafficWagonElement>(train).AsSpan().ToArray().Select(wagon => wagon.Entity)];
        Assert.Equal(1 + Wagons, carriages.Length);
        float driven = 0, farthestOff = 0, worstGap = 0;
        var last = PlaceOf(train);
        for (var frame = 0; frame < 100 * 50; frame++)
        {
            town.Host.Step(0.02f);
            // Adding up the way frame by frame gives the whole drive, even when the train comes
            // back to where it was.
            driven += Vector3.Distance(last, PlaceOf(train));
            last = PlaceOf(train);
            for (var i = 0; i < carriages.Length; i++)
            {
                var place = PlaceOf(carriages[i]);
                var rail = Entities.Read<TrafficPathComponent>(carriages[i]).CurrentGlobalPathIndex;
                // Taking over the height of the carriage leaves just the horizontal distance from
                // the rail.
                farthestOff = Math.Max(farthestOff, Vector3.Distance(place, graph.GetClosestPoint(rail, place) with { Y = place.Y }));
                // The middles of neighbours should be 8.5 metres apart, so 8.1 and 8.9 both count
                // as an error of 0.4. The distance is a straight line, which gets a little shorter
                // in a bend.
                if (i > 0)
                    worstGap = Math.Max(worstGap, Math.Abs(Vector3.Distance(place, PlaceOf(carriages[i - 1])) - Length - Gap));
            }
        }
        Assert.Equal([], town.Host.LogLines.Errors);
        // Over 100 seconds this allows a mean speed of 3 to 15 metres per second, stops included.
        Assert.InRange(driven, 300, 1500);
        Assert.InRange(departures, 1, 4);
        Assert.InRange(farthestOff, 0, 0.3f);
        Assert.InRange(worstGap, 0, 0.4f);

        // When the train is removed, its wagons must be removed too, and the next train must have as many.
        SceneObject[] bodies = [.. carriages.Select(carriage => Entities.Read<SceneObjectRef>(carriage).GetValue()!)];
        // The bodies had to be read beforehand, as the components that refer to them go with the
        // entities.
        PoolEntityUtils.DestroyEntity(Entities, train);
        town.Host.StepFor(0.1f);
        Assert.All(carriages, carriage => Assert.False(Entities.Exists(carriage)));
        Assert.All(bodies, body => Assert.True(body == bodies[0] || body.Transform.Parent == bodies[0].Transform));
        // The line allows one vehicle, so a count of one means that a replacement has come.
        town.Host.StepUntil(() => Entities.Query().All<TrainParentTag>().Count == 1);
        Assert.Equal(Wagons, Entities.Buffer<TrafficWagonElement>(Entities.Query().All<TrainParentTag>().Single()).Length);
    }

    /// <summary>Out of view a carriage takes less time: only its entity moves, and the scene object follows.</summary>
    [Fact]
    public void A_carriage_moves_its_entity_in_view_and_follows_it_out_of_view()
    {
        using var host = new Host();
        PhysicsHybridEntityAdapter body = null!;
        host.Load("Line", scene =>
        {
            var o = scene.Create("carriage");
            AddBody(o);
            body = o.Get<PhysicsHybridEntityAdapter>()!;
        });
        for (var frame = 0; frame < 15; frame++)
            host.Step(0.02f); // scene objects change their state only every 15 frames
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemManaged<TrainHybridSceneSyncSystem>();
        var carriage = Entities.Create(
            ComponentType.Of<LocalTransform>(),
            ComponentType.Of<CullStateComponent>(),
            ComponentType.Of<SceneAdapterComponent>(),
            ComponentType.Of<PhysicsHybridEntityAdapterRef>());
        Entities.Write<SceneAdapterComponent>(carriage).Interpolate = true;
        Entities.Write<PhysicsHybridEntityAdapterRef>(carriage).Value = body;
        Entities.Write<CullStateComponent>(carriage).State = CullState.CloseToCamera;
        body.Initialize(carriage, Vector3.Zero, Quaternion.Identity, CullState.CloseToCamera, cullPhysics: true);

        // Close to the camera but not in view, the entity leads. The first step brings the body
        // all the way to 100, while the next covers 2 of the 10 metres that are left, as
        // Interpolate is set.
        Entities.Write<LocalTransform>(carriage) = LocalTransform.At(new Vector3(0, 0, 100), Quaternion.Identity);
        host.Step(0.02f);
        Assert.Equal(100, body.Transform.Position.Z, 0.01f);
        Entities.Write<LocalTransform>(carriage).Position.Z = 110;
        host.Step(0.02f);
        Assert.Equal(102, body.Transform.Position.Z, 0.01f);

        // In view the roles change: the body is placed and the entity must take over its position.
        // The step in between lets the new state take effect before the body is moved.
        Entities.Write<CullStateComponent>(carriage).State = CullState.InViewOfCamera;
        host.Step(0.02f);
        body.rb!.Place(new Vector3(0, 0, 120), Quaternion.Identity);
        host.Step(0.02f);
        Assert.Equal(120, Entities.Read<LocalTransform>(carriage).Position.Z, 0.01f);
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void A_train_with_an_entity_of_its_own_is_linked_to_the_wagons_below_it()
    {
        using var yard = new Host();
        TrainRuntimeAuthoring train = null!;
        yard.Load("Yard", scene =>
        {
            var o = scene.Create("train");
            o.Add<HybridEntityRuntimeAuthoring>();
            train = o.Add<TrainRuntimeAuthoring>();
            for (var i = 0; i < Wagons; i++)
            {
                var wagon = scene.Create("wagon", o);
                wagon.Add<HybridEntityRuntimeAuthoring>();
                train.Wagons.Add(wagon.Add<TrainWagonRuntimeAuthoring>());
            }
        });
        Assert.Empty(yard.LogLines.Errors);
        var entities = DefaultWorldHolder.Of(yard).Entities;
        var leader = EntityOf(train);
        var wagons = train.Wagons.ConvertAll(EntityOf);
        Assert.Equal(wagons, entities.Buffer<TrafficWagonElement>(leader).AsSpan().ToArray().Select(wagon => wagon.Entity));
        // A wagon points to the vehicle in front of it: with two wagons the expected list is the
        // train, then the first wagon.
        Assert.Equal([leader, .. wagons[..^1]], wagons.Select(wagon => entities.Read<TrainComponent>(wagon).NextEntity));

        static Entity EntityOf(SceneComponent vehicle) => vehicle.Get<IHybridEntityRef>()!.RelatedEntity;
    }

    static Vector3 PlaceOf(Entity carriage) => Entities.Read<SceneObjectRef>(carriage).GetValue()!.Transform.Position;

    static void MakeTrain(SceneObject o)
    {
        AddCarriage(o);
        o.Add<TrafficPublicEntityAuthoring>(line => line.PredefinedRoad = true);
        o.Add<TrafficParentWagonAuthoring>(train =>
        {
            train.wagonOffset = Gap;
            for (var i = 1; i <= Wagons; i++)
            {
                var wagon = o.Scene.Create($"wagon{i}", o);
                AddCarriage(wagon);
                wagon.Add<TrafficWagonAuthoring>();
                train.Wagons.Add(wagon);
            }
        });
    }

    static void AddCarriage(SceneObject o)
    {
        o.Add<TrafficCarHybridSceneEntityAuthoring>(car =>
        {
            car.customID = true;
            car.id = TestTownScene.LineVehicleId;
            // The box is 2 metres high and its middle is at 1, so that its underside is at height
            // 0.
            car.SetCustomBounds(new Bounds(Vector3.UnitY, size), setCustomType: true);
        });
        o.Add<CarCapacityAuthoring>(seats =>
        {
            seats.maxCapacity = 5;
            seats.CreateEntry();
        });
    }

    static void MakeHull(SceneObject o)
    {
        AddBody(o);
        o.Add<StopsAtOnce>();
        o.Add<TrainRuntimeAuthoring>(train =>
        {
            for (var i = 1; i <= Wagons; i++)
            {
                var wagon = o.Scene.Create($"wagon{i}", o);
                // Puts the middles 8.5 and 17 metres behind the hull, which is the spacing that
                // the test measures.
                wagon.Transform.LocalPosition = new Vector3(0, 0, -i * (Length + Gap));
                AddBody(wagon);
                train.Wagons.Add(wagon.Add<TrainWagonRuntimeAuthoring>(w => w.Reset()));
                wagon.Add<TrainWagonSceneAdapter>(a => a.Reset());
            }
        });
    }

    static void AddBody(SceneObject o)
    {
        o.Add<BoxCollider>(c =>
        {
            c.Size = size;
            c.Center = Vector3.UnitY;
        });
        o.Add<Body>(b => b.IsKinematic = true);
        o.Add<PhysicsHybridEntityAdapter>(a => a.Reset());
    }

    /// <summary>
    /// Puts a station and a closed train route on the roads of the crossing. The nodes that are not
    /// edges of the cross itself serve as the loops in which the train turns.
    /// </summary>
    void AddLine(SceneObject authored, LitCross cross)
    {
        TrafficNode[] loops = [.. authored.GetInChildren<TrafficNode>().Except(cross.Edges)];
        TrafficNode north = cross.Edges[0], south = cross.Edges[2];
        var binding = authored.Add<EntityBindingConfigAuthoring>(c => c.Config = new() { IsAvailable = true });
        authored.Scene.Create("bindings").Add<EntityBindingService>(b => b.bindingConfig = binding);
        var zone = authored.Scene.Create("station");
        zone.Transform.Position = new Vector3(0, 1, 60);
        zone.Add<BoxCollider>(c =>
        {
            c.Size = new Vector3(30, 2, 1);
            c.IsTrigger = true;
        });
        station = zone.Add<TrainStation>(s => s.trainStationNode = new EntityWeakRef { Id = 1 });
        authored.Scene.Create("line", authored).Add<TrafficPublicRoute>(route =>
        {
            route.distanceBeetweenParallelNodes = 1; // the road is narrow
            route.maxVehicleCount = 1;
            route.ignoreCamera = true;
            route.trafficPublicType = TrafficPublicType.Train;
            route.vehicleModel = TestTownScene.LineVehicleModel;
            // The route runs out to one end, round its loop, back through the junction and round
            // the other loop. A loop is listed twice because a path leads from that node to
            // itself.
            TrafficNode[] stops = [north, loops[0], loops[0], north, south, loops[2], loops[2], south];
            // Eight stops give eight paths: the remainder makes the last one lead from south back
            // to north, which closes the circuit.
            for (var i = 0; i < stops.Length; i++)
                route.AddPath(PathBetween(stops[i], stops[(i + 1) % stops.Length]));
        });
    }

    /// <summary>
    /// Searches below the node where the path starts. First throws if no path joins the two, so a
    /// wrong order of stops fails at once and not as a train that stands still.
    /// </summary>
    static Path PathBetween(TrafficNode from, TrafficNode to) =>
        from.Object.GetInChildren<Path>().First(path => path.SourceTrafficNode == from && path.ConnectedTrafficNode == to);
}
