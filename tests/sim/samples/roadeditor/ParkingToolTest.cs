using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>Parking places that somebody lays by hand.</summary>
public sealed class ParkingToolTest : IDisposable
{
    const float Yaw = 30;

    static readonly Vector3 middle = RoadEditorScene.Middle;

    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };
    readonly RoadEditor editor;
    readonly ParkingTool tool;

    public ParkingToolTest()
    {
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        RoadEditor? made = null;
        host.Load("Editor", scene => made = new RoadEditor(scene, EditorSession.Of(scene.Host)));
        editor = made!;
        editor.StartOver();
        tool = editor.Tools.OfType<ParkingTool>().Single();
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(RoadSegmentType.StraightRoad, 2)]
    [InlineData(RoadSegmentType.StraightRoad, -2)]
    [InlineData(RoadSegmentType.CustomStraightRoad, 2)]
    public void A_line_is_built_and_opened_again_and_goes_with_its_road(RoadSegmentType type, float lane)
    {
        RoadSegmentCreator road = Lay(type);
        int lanes = editor.Network.Paths.Count();
        BuildSixAndMakeThemEight(lane);
        Vector3[] eight = Places();
        Assert.Equal(8, eight.Length);
        Assert.All(eight, place => Assert.True(road.Transform.ToLocal(place).X * lane > 0));
        int walkways = CountWalkways();

        Vector3 way = new(20, 0, 10);
        MoveRoad(At(lane, 0), way);
        Assert.All(Places().Zip(eight), pair => Assert.Equal(0, Vector3.Distance(pair.First, pair.Second + way), 0.01f));
        Assert.Equal(walkways, CountWalkways());

        editor.Undo();
        Assert.Equal(eight, Places());
        editor.Choose(tool);
        Click(eight[0]);
        Press("Remove");
        Assert.Empty(Places());
        Assert.Equal(lanes, editor.Network.Paths.Count());
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void A_bus_stop_lies_beside_its_road_and_moves_along_it()
    {
        Lay(RoadSegmentType.StraightRoad, halfLength: 40);
        editor.Choose(tool);
        Press("Bus stop");
        Click(At(-2, 0));
        Click(At(-2, 5));
        Press("Build");
        TrafficNode stop = Assert.Single(Assert.Single(editor.Network.Pieces.Single().Parking.lineDatas).LineData);
        Assert.Equal(TrafficNodeType.TrafficPublicStop, stop.TrafficNodeType);
        Assert.Equal(0, Vector3.Distance(At(-5.25f, 5), stop.Transform.Position), 0.1f);

        Click(stop.Transform.Position);
        Assert.True(tool.BeginDrag(new(stop.Transform.Position, 1, Adds: false)));
        tool.DragTo(new(At(-5.25f, 0), 1, Adds: false));
        tool.EndDrag();
        Press("Build");
        Assert.Equal(0, Vector3.Distance(At(-5.25f, 0), Assert.Single(Places())), 1);
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void The_way_into_a_single_place_is_changed_by_hand_and_stays_so()
    {
        Lay(RoadSegmentType.StraightRoad);
        BuildSixAndMakeThemEight(2);
        Vector3[] before = [.. WaysInto().Select(way => way.Nodes[3].Position)];
        Click(Places()[4]);
        Click(Places()[4]);
        Vector3 point = before[4];
        Assert.True(tool.BeginDrag(new(point, 0.1f, Adds: false)));
        tool.DragTo(new(point + Vector3.UnitX, 0.1f, Adds: false));
        tool.EndDrag();
        Press("Build");
        MoveRoad(At(2, 0), new(20, 0, 10));
        editor.Undo();

        Vector3[] after = [.. WaysInto().Select(way => way.Nodes[3].Position)];
        for (int place = 0; place < 8; place++)
            Assert.Equal(place == 4 ? 1 : 0, Vector3.Distance(before[place], after[place]), 0.01f);

        IEnumerable<Path> WaysInto()
        {
            ParkingLineData line = editor.Network.Pieces.Single().Parking.lineDatas.Single();
            List<Path> paths = line.SourcePath!.SourceTrafficNode!.Lanes[0].paths;
            return line.LineData.Select(place => paths.Single(path => path.ConnectedTrafficNode == place));
        }
    }

    [Fact]
    public void Cars_park_on_places_that_were_changed_and_moved_and_leave_them_again()
    {
        Lay(RoadSegmentType.StraightRoad);
        BuildSixAndMakeThemEight(2);
        MoveRoad(At(2, 0), new(20, 0, 10));
        EditorSession.Of(host).IsDriving = true;
        host.Load("Editor", RoadEditorScene.Fill);

        EntityManager entities = DefaultWorldHolder.Of(host).Entities;
        Query cars = entities.Query().All<TrafficTag, SpeedComponent>();
        HashSet<Entity> parked = [], left = [];
        for (int second = 0; second < 120; second++)
        {
            for (int frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            foreach (Entity car in cars.ToArray())
            {
                if (entities.Has<TrafficNodeLinkedComponent>(car))
                    parked.Add(car);
                else if (parked.Contains(car))
                    left.Add(car);
            }
        }
        Assert.InRange(left.Count, 2, 20);
    }

    void BuildSixAndMakeThemEight(float lane)
    {
        editor.Choose(tool);
        Click(At(lane, 0));
        Click(At(lane * 3, lane * -8));
        Press("Build");
        Assert.Equal(6, Places().Length);

        Click(Places()[3]);
        ((ParkingLineSettings)tool.Settings.Single().Target).PlaceCount = 8;
        Press("Build");
    }

    void MoveRoad(Vector3 from, Vector3 way)
    {
        editor.Choose(editor.Tools[0]);
        Assert.True(editor.Tool.BeginDrag(new(from, 1, Adds: false)));
        editor.Tool.DragTo(new(from + way, 1, Adds: false));
        editor.Tool.EndDrag();
        editor.Settle();
    }

    static Vector3 At(float east, float north) => middle + Vector3.Transform(new(east, 0, north), Rotations.Yaw(Yaw));

    void Click(Vector3 place)
    {
        tool.Click(new(place, 1, Adds: false));
        editor.Settle();
    }

    void Press(string button)
    {
        tool.Buttons.Single(found => found.Text == button).Press();
        editor.Settle();
    }

    RoadSegmentCreator Lay(RoadSegmentType type, float halfLength = 25)
    {
        RoadSegmentCreator road = editor.Pieces.Read(new()
        {
            Type = type,
            Position = middle,
            Rotation = Rotations.Yaw(Yaw),
            Settings = new() { ["crossroadWidth"] = halfLength },
        }, editor.Network);
        editor.Change();
        editor.Settle();
        return road;
    }

    Vector3[] Places() =>
    [
        .. editor.Network.Pieces.SelectMany(piece => piece.Parking.lineDatas).SelectMany(line => line.LineData)
            .Select(place => place.Transform.Position),
    ];

    int CountWalkways() => editor.Network.Root.GetInChildren<PedestrianNode>().Sum(node => node.DefaultConnectedPedestrianNodes.Count());
}
