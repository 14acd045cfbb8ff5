using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Geometry;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles.Wheels;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Cars and pedestrians use an area and a walkway that were added in the road editor.</summary>
public sealed class DrivenNetworkTest : IDisposable
{
    static readonly Vector3 pathEnd = RoadEditorScene.Middle + new Vector3(-10, 0, 40);

    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };
    readonly RoadEditor editor;

    public DrivenNetworkTest()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        RoadEditor? made = null;
        host.Load("Editor", scene => made = new RoadEditor(scene, EditorSession.Of(scene.Host)));
        editor = made!;
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Cars_queue_before_an_area_and_pedestrians_walk_to_the_end_of_a_new_walkway()
    {
        AddArea();
        AddWalkway();
        EditorTest.OpenTown(host);
        Assert.Empty(EditorSession.Of(host).Mistakes);

        var entities = DefaultWorldHolder.Of(host).Entities;
        var waiting = entities.Query().All<TrafficWaitForEnterAreaTag>();
        var people = entities.Query().All<DestinationComponent, LocalTransform>();
        bool haveCarsWaited = false, hasPedestrianArrived = false;
        for (var second = 0; second < 90 && !(haveCarsWaited && hasPedestrianArrived); second++)
        {
            for (var frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            haveCarsWaited |= waiting.Count > 0;
            hasPedestrianArrived |= second > 5 && people.ToArray().Any(person =>
                Vector3.Distance(entities.Read<LocalTransform>(person).Position.OnGround(), pathEnd) < 3);
        }
        Assert.True(haveCarsWaited);
        Assert.True(hasPedestrianArrived);
    }

    [Fact]
    public void The_player_begins_at_the_wheel_in_a_lane_where_others_wait_for_him_and_drives_backwards_slowly()
    {
        Vector3[][] lanes = [.. editor.Network.Paths.Select(lane => lane.WaypointPositionArray)];
        var car = TakeWheel();
        var entities = DefaultWorldHolder.Of(host).Entities;
        var place = Place();
        var offset = lanes.SelectMany(lane => lane.Zip(lane.Skip(1), OffsetFrom)).Min();
        Assert.InRange(offset, 0, 0.5f);
        Run(seconds: 60);
        Assert.InRange(Vector3.Distance(place, Place()), 0, 5);

        var behind = entities.Read<LocalTransform>(car);
        host.Find("Town")!.Scene.Create("House").Add<BoxCollider>(box =>
        {
            box.Transform.Place(place - behind.Forward * 10, behind.Rotation);
            box.Size = new(12, 30, 10);
        });
        Run(seconds: 0.5f);
        const float wall = 5, awning = 1.2f;
        Assert.InRange(Vector3.Distance(place, host.FindAll<Camera>().First().Transform.Position.OnGround()), 1, wall - awning);

        host.Input.Post(InputEvent.KeyDown(Key.S));
        var fastest = 0f;
        for (var i = 0; i < 40; i++)
        {
            Run(seconds: 0.1f);
            fastest = MathF.Min(fastest, entities.Read<VehicleOutput>(car).LocalVelocity.Z);
        }
        Assert.InRange(fastest * 3.6f, -30, -5);

        host.Input.Post(InputEvent.KeyDown(Key.E));
        Run(seconds: 0.1f);
        Assert.False(entities.Exists(car));

        Vector3 Place() => entities.Read<LocalTransform>(car).Position.OnGround();

        float OffsetFrom(Vector3 start, Vector3 end) =>
            Vector3.Distance(place, LineMath.ProjectPointOnLineAndClamp(start.OnGround(), end.OnGround(), place));
    }

    /// <summary>The awning left no room above the car, so the camera used to rise and show only the awning.</summary>
    [Fact]
    public void The_camera_stays_behind_a_car_that_stands_under_an_awning()
    {
        var car = DefaultWorldHolder.Of(host).Entities.Read<LocalTransform>(TakeWheel());
        host.Find("Town")!.Scene.Create("Awning").Add<BoxCollider>(box =>
        {
            box.Transform.Place(car.Position + car.Right + new Vector3(0, 2.2f, 0), car.Rotation);
            box.Size = new(2, 0.4f, 8);
        });
        Run(seconds: 2);
        Assert.InRange(host.FindAll<Camera>().First().Transform.Forward.Y, -0.4f, -0.1f);
    }

    /// <summary>He used to see the road from below.</summary>
    [Fact]
    public void The_camera_stays_above_a_steep_road_that_the_player_drives_down()
    {
        var car = DefaultWorldHolder.Of(host).Entities.Read<LocalTransform>(TakeWheel());
        var slope = car.Rotation * Rotations.Euler(35, 0, 0);
        Vector3 behind = car.Position - car.Forward * 2.5f, up = Vector3.Transform(Vector3.UnitY, slope);
        host.Find("Town")!.Scene.Create("Slope").Add<BoxCollider>(box =>
        {
            box.Object.Layer = Layers.Ground;
            box.Transform.Place(behind - Vector3.Transform(Vector3.UnitZ, slope) * 10 - up * 0.5f, slope);
            box.Size = new(10, 1, 20);
        });
        Run(seconds: 1);
        Assert.InRange(Vector3.Dot(host.FindAll<Camera>().First().Transform.Position - behind, up), 0.1f, 5);
    }

    /// <summary>Begins to drive. Returns the player's car.</summary>
    Entity TakeWheel()
    {
        EditorSession.Of(host).IsDriving = true;
        host.Load("Editor", RoadEditorScene.Fill);
        Run(seconds: 1);
        return DefaultWorldHolder.Of(host).Entities.Query().All<PlayerTag, LocalTransform, VehicleOutput>().ToArray().Single();
    }

    void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += 0.02f)
            host.Step(0.02f);
    }

    /// <summary>Adds an area of the parking places that only one car may enter at a time.</summary>
    void AddArea()
    {
        var park = editor.Network.Pieces.Single(piece => piece.Parking.lineDatas.Count > 0);
        var road = editor.Network.Pieces.Single(piece => piece.IsCustomStraight);
        var gate = park.createdTrafficNodes.Single(node => node.NodeIsMerged);
        var entrance = road.createdTrafficNodes.Single(node => node != gate.MergeNode).GetLanePosition(0, leftLane: false);
        Vector3 queue = gate.GetLanePosition(0, leftLane: false), exit = gate.GetLanePosition(0, leftLane: true);
        editor.Choose(editor.Tools.OfType<AreasTool>().Single());
        Press("New area");
        Click(entrance);
        Press("Cars wait");
        Click(queue);
        Press("Way out");
        Click(exit);
        Assert.Equal(3, AreasPart.AreasIn(editor.Network).Single().NodesByRole().Count());
    }

    void AddWalkway()
    {
        editor.Choose(editor.Tools.OfType<WalkwaysTool>().Single());
        Press("Join to the last");
        Press("New node");
        var corner = editor.Network.Pieces.Single(piece => piece.IsCustomStraight).cornerPedestrianNodes
            .MaxBy(node => node.Transform.Position.Z)!;
        Click(Vector3.Lerp(corner.Transform.Position, corner.DefaultConnectedPedestrianNodes[0].Transform.Position, 0.5f));
        Click(pathEnd);
        editor.Tool.Deselect();
    }

    void Press(string button)
    {
        editor.Tool.Buttons.Single(found => found.Text == button).Press();
        editor.ApplyChanges();
    }

    void Click(Vector3 place)
    {
        editor.Tool.Hover(new(place, 1, Adds: false));
        editor.Tool.Click(new(place, 1, Adds: false));
        editor.ApplyChanges();
    }
}
