/*
 * Tests bus routes from the clicks that draw them to the bus that drives them. The constructor
 * lays out the roads and stops through the editor's own tools, and most tests then call DrawLap,
 * which clicks a lap of eight lanes. Some tests go on to edit the route or a stop and check the
 * lanes and gaps that result. Others open the town and read the simulation's entities. Places are
 * given in metres east and north of RoadEditorScene.Middle, and At turns them into world
 * positions.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// Bus routes that an author draws on a road to the north, with two lanes in each direction. Two bus stops lie
/// beside its southern half, where buses can't change lanes. On the northern half they can.
/// </summary>
public sealed class RoutesToolTest : EditorTest
{
    /// <summary>Metres east of the middle of the road.</summary>
    const float Inner = 1.75f, Outer = 5.25f, Bay = 8.75f;

    /// <summary>
    /// xUnit creates a new instance for each test, so a test starts with this layout and no route.
    /// The routes tool must be chosen last, because AddStop leaves the parking tool chosen and
    /// later clicks would go there.
    /// </summary>
    public RoutesToolTest()
    {
        // The roads reach 40 m either way from their middles, so this one covers -40 to 40 and the
        // next 40 to 120, and they meet at 40.
        var south = AddRoad(0, 40);
        AddRoad(80, 40);
        AddStop(south, Outer);
        AddStop(south, -Outer);
        editor.Choose(editor.Tools.OfType<RoutesTool>().Single());
    }

    [Fact]
    public void A_bus_changes_lanes_where_it_should_and_serves_both_stops()
    {
        DrawLap();
        var start = At(Outer, 52);
        // The second argument is an offset, not a target: here 8 m north, from 52 to 60.
        Drag(start, At(Outer, 60) - start);
        OpenTown(host);
        Assert.True(EditorSession.Of(host).IsDriving, string.Join(" ", EditorSession.Of(host).Mistakes));

        var entities = DefaultWorldHolder.Of(host).Entities;
        AssertPlacesFaceAlongTheirLanes(entities);
        var buses = entities.Query().All<TrafficPublicTag, TrafficFixedRouteComponent>();
        HashSet<Entity> stops = [];
        List<float> changes = [];
        // A lane change lasts several frames. Remembering the previous frame records only its
        // start, so one change adds one place to the list.
        var wasChanging = false;
        // In a lap in which other cars drive beside it, the bus stays on its lane there, and changes farther on.
        for (var frame = 0; frame < 50 * 480 && (frame < 50 * 240 || !changes.Exists(IsWhereDrawn)); frame++)
        {
            // With steps of 0.02 s, 50 frames are one second. The loop runs for at least 240 s,
            // then ends at the first change seen where it was drawn, or at 480 s.
            host.Step(0.02f);
            if (buses.Count == 0)
                continue;
            // Single also checks that the line never has two buses at once.
            var bus = buses.ToArray().Single();
            // The set counts a stop once however many frames or laps the bus waits there, so two
            // entries mean two different stops.
            if (entities.TryRead(bus, out TrafficPublicIdleComponent idle) && idle.NodeEntity != Entity.Null)
                stops.Add(idle.NodeEntity);
            var isChanging = entities.IsEnabled<TrafficChangingLaneEventTag>(bus);
            if (isChanging && !wasChanging)
                changes.Add(entities.Read<LocalTransform>(bus).Position.Z - RoadEditorScene.Middle.Z);
            wasChanging = isChanging;
        }
        Assert.Equal(2, stops.Count);
        Assert.InRange(changes.Count, 2, 12);
        Assert.Contains(changes, IsWhereDrawn);
        Assert.All(changes, place => Assert.True(IsWhereDrawn(place) || place is > 98 and < 111, $"It changed lanes at {place:0} m"));
        Assert.Equal([], host.LogLines.Errors);

        static bool IsWhereDrawn(float metres) => metres is > 57 and < 66;
    }

    /// <summary>
    /// Where a line turns back, the turning circles are wider. Cars that were added for them filled them, and the bus stood before them for
    /// minutes.
    /// </summary>
    [Fact]
    public void A_line_brings_no_cars_but_its_own_bus()
    {
        // Keeps the network from before the route, so that saving it again below takes the line
        // away for the second count.
        var withoutLine = EditorSession.Of(host).Network!;
        DrawLap();
        var cars = CountCars();
        EditorSession.Of(host).SaveStep(withoutLine);
        Assert.Equal(CountCars(), cars);

        int CountCars()
        {
            OpenTown(host);
            return DefaultWorldHolder.Of(host).Entities.Singleton<TrafficSpawnerConfigBlobReference>().Reference.PreferableCount;
        }
    }

    /// <summary>A new bus takes its rotation from its place on the route, so the place must face along the lane.</summary>
    static void AssertPlacesFaceAlongTheirLanes(EntityManager entities)
    {
        var route = entities.Query().All<TrafficPublicRouteSettings>().Single();
        // Keeps the places on the straight roads, which span -40 to 120, less a metre at each end.
        // On the turning circles no fixed direction could be expected.
        FixedRouteNodeElement[] onRoad =
        [
            .. entities.Buffer<FixedRouteNodeElement>(route).AsSpan().ToArray()
                .Where(place => place.Position.Z - RoadEditorScene.Middle.Z is > -39 and < 119),
        ];
        Assert.InRange(onRoad.Length, 8, 20);
        Assert.All(onRoad, place =>
        {
            // Traffic keeps right, so lanes east of the middle run north and those west run south.
            // A western place that faces south gives -1 * -1 = 1, and a reversed one gives -1 and
            // fails.
            var north = place.Position.X > RoadEditorScene.Middle.X ? 1 : -1;
            Assert.InRange(Vector3.Transform(Vector3.UnitZ, place.Rotation).Z * north, 0.8f, 1.1f);
        });
    }

    [Fact]
    public void A_lane_that_is_clicked_again_is_removed_from_the_route_and_undo_restores_it()
    {
        DrawLap();
        var written = EditorSession.Of(host).Network!;
        Assert.Empty(RouteGaps.FindGaps(Route));

        Click((Outer, 80));
        // Without the outer northbound lane, the stop's lane is followed directly by the inner
        // one, which makes the one gap. The lane change on the southbound side remains.
        Assert.Equal(7, Route.Routes.Count);
        Assert.Single(Route.RouteChangeLaneTransitions);
        Assert.Single(RouteGaps.FindGaps(Route));
        editor.Undo();
        Assert.Equal(8, Route.Routes.Count);
        Assert.Equal(written, EditorSession.Of(host).Network);
    }

    [Fact]
    public void A_tram_cannot_change_lanes()
    {
        DrawLap();
        Route.trafficPublicType = TrafficPublicType.Train;
        // The two gaps are the lap's two lane changes, outer to inner going north and inner to
        // outer going south.
        Assert.Equal(2, RouteGaps.FindGaps(Route).Count());
        Assert.All(RouteGaps.FindGaps(Route), lane => Assert.Contains("Trams", RouteGaps.DescribeGap(Route, lane)));
    }

    [Fact]
    public void A_route_still_serves_a_stop_that_was_rebuilt()
    {
        DrawLap();
        EditorTool parking = editor.Tools.OfType<ParkingTool>().Single();
        parking.Click(new(At(Bay, 0), 1, Adds: false));
        parking.Buttons.Single(button => button.Text == "Build").Press();
        editor.ApplyChanges();
        Assert.Equal(8, Route.Routes.Count);
        Assert.Empty(RouteGaps.FindGaps(Route));
        Assert.Equal([], host.LogLines.Errors);
    }

    [Theory, InlineData(1), InlineData(-1)]
    public void A_route_still_serves_the_other_stop_when_one_is_removed(int side)
    {
        DrawLap();
        EditorTool parking = editor.Tools.OfType<ParkingTool>().Single();
        parking.Click(new(At(side * Bay, 0), 1, Adds: false));
        parking.Delete();
        editor.ApplyChanges();
        var stop = Assert.Single(Route.Routes, lane => lane.ConnectedTrafficNode!.TrafficNodeType == TrafficNodeType.TrafficPublicStop);
        // With side 1 the eastern stop is removed, so the lane left must end near -8.75, and with
        // side -1 near 8.75.
        Assert.Equal(-side * Bay, stop.EndPosition.X - RoadEditorScene.Middle.X, 0.5f);
    }

    /// <summary>
    /// Looks the route up anew at each use, so it follows edits and undo, and fails unless the
    /// network has exactly one route.
    /// </summary>
    TrafficPublicRoute Route => Assert.Single(RoutesPart.Of(editor.Network));

    [Fact]
    public void A_click_on_the_shelter_selects_its_stop_and_one_on_the_lawn_tells_where_to_click()
    {
        Click((30, 0));
        Assert.Empty(RoutesPart.Of(editor.Network));
        Assert.Contains("Click a stop", editor.News);
        // Both clicks land 13.75 m from the middle, 5 m beyond the bays, yet must pick the stops'
        // lanes.
        Click((Bay + 5, 0), (-Bay - 5, 0));
        Assert.Equal(TrafficNodeType.TrafficPublicStop, Route.Routes[0].ConnectedTrafficNode!.TrafficNodeType);
        Assert.Equal(TrafficNodeType.TrafficPublicStop, Route.Routes[^1].ConnectedTrafficNode!.TrafficNodeType);
        Assert.NotEqual(Route.Routes[0], Route.Routes[^1]);
    }

    [Fact]
    public void A_route_that_has_one_lane_only_is_led_round_and_back_to_it()
    {
        Click((Inner, 80));
        Press("Close the round");
        var route = RoutesPart.Of(editor.Network).Single();
        Assert.InRange(route.Routes.Count, 3, 6);
        Assert.Empty(RouteGaps.FindGaps(route));
    }

    /// <summary>Draws a route from the eastern stop to the western one.</summary>
    void DrawLap() => Click([(Bay, -5), (Bay, 3), (Outer, 80), (Inner, 80), (-Inner, 80), (-Outer, 80), (-Bay, 5), (-Bay, -3)]);

    /// <summary>
    /// Clicks in the order given, which becomes the order of the lanes along the route.
    /// </summary>
    void Click(params (float East, float North)[] places)
    {
        foreach (var (east, north) in places)
            Click(At(east, north));
    }

    static Vector3 At(float east, float north) => RoadEditorScene.Middle + new Vector3(east, 0, north);

    /// <summary>
    /// The length is passed as half, so 40 gives a road of 80 m. Changes are applied before
    /// returning, so the next step finds the road built.
    /// </summary>
    RoadSegmentCreator AddRoad(float north, float halfLength)
    {
        var road = Add(
            RoadSegmentType.StraightRoad,
            At(0, north),
            settings: new() { ["crossroadWidth"] = halfLength, ["laneCount"] = 2 });
        editor.ApplyChanges();
        return road;
    }

    /// <summary>
    /// The sign of lane picks the side of the road, positive for east. The stop is placed at north
    /// 0, the middle of the southern road.
    /// </summary>
    void AddStop(RoadSegmentCreator road, float lane)
    {
        editor.Choose(editor.Tools.OfType<ParkingTool>().Single());
        Press("Bus stop");
        Click(At(lane, 0));
        Click(At(lane, 0));
        Press("Build");
    }
}
