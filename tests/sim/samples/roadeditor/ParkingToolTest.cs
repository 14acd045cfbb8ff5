/*
 * Tests how rows of parking places and bus stops are planned, built, reopened and kept when roads
 * change. Tests typically lay roads with AddRoad, choose the parking tool, click a lane and then a
 * place beside it, and press Build; Places, CountWalkways and Plan read the outcome back from the
 * shared editor. Tests that alter pieces directly call MarkChanged and then ApplyChanges before
 * they look at the result. Some go on to search the network for mistakes or let cars drive in the
 * simulation.
 */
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

/// <summary>Parking places that an author adds by hand.</summary>
public sealed class ParkingToolTest : EditorTest
{
    /// <summary>
    /// Degrees. As the roads stand at an angle to the world axes, a result that mixes up the road's
    /// frame and the world's misses its expected position.
    /// </summary>
    const float Yaw = 30;

    static readonly Vector3 middle = RoadEditorScene.Middle;

    readonly ParkingTool tool;

    public ParkingToolTest()
    {
        tool = editor.Tools.OfType<ParkingTool>().Single();
    }

    [Theory]
    [InlineData(RoadSegmentType.StraightRoad, 2)]
    [InlineData(RoadSegmentType.StraightRoad, -2)]
    [InlineData(RoadSegmentType.CustomStraightRoad, 2)]
    public void A_parking_line_is_built_reopened_and_moved_with_its_road(RoadSegmentType type, float lane)
    {
        var road = AddRoad(type);
        // Counted before there are places, so that the end of the test can tell whether removing
        // the row also removes the paths into and out of it.
        var lanes = editor.Network.Paths.Count();
        BuildSixAndMakeThemEight(lane);
        var eight = Places();
        Assert.Equal(8, eight.Length);
        // The product is positive only if the place and the clicked lane are on the same side of
        // the road: with lane -2, a local X of -6 gives 12, but 6 gives -12.
        Assert.All(eight, place => Assert.True(road.Transform.ToLocal(place).X * lane > 0));
        var walkways = CountWalkways();

        Vector3 offset = new(20, 0, 10);
        MoveRoad(At(lane, 0), offset);
        // Places keeps its order, so each place is compared with itself before the move.
        Assert.All(Places().Zip(eight), pair => Assert.Equal(0, Vector3.Distance(pair.First, pair.Second + offset), 0.01f));
        Assert.Equal(walkways, CountWalkways());

        editor.Undo();
        Assert.Equal(eight, Places());
        // MoveRoad left the tool for pieces chosen, so the parking tool has to be chosen again
        // before a click can select the row.
        editor.Choose(tool);
        Click(eight[0]);
        Press("Remove");
        Assert.Empty(Places());
        Assert.Equal(lanes, editor.Network.Paths.Count());
        Assert.Equal([], host.LogLines.Errors);
    }

    [Theory]
    [InlineData(-2)]
    [InlineData(2)]
    public void The_bent_road_of_the_first_town_has_room_for_a_bus_stop_on_each_side(float side)
    {
        FirstNetwork.Lay(editor);
        editor.MarkChanged<NetworkPart>();
        editor.ApplyChanges();
        var road = editor.Network.Pieces.Single(piece => piece.IsCustomStraight);
        var onLine = PathHelper.GetPosition(road.GetTempPath(0)!, 0.5f, out var along);
        // The offset is turned by the path's direction at its halfway point, so 2 and -2 land on
        // opposite sides of the road even where it bends.
        var beside = onLine + Vector3.Transform(new(side, 0, 0), along);
        // The stop is counted relative to the places that the town has already.
        var before = Places().Length;
        editor.Choose(tool);
        Press("Bus stop");
        Click(beside);
        Click(beside);
        Press("Build");
        Assert.Equal(before + 1, Places().Length);
    }

    [Fact]
    public void Places_at_the_end_of_a_one_way_road_are_refused_and_go_when_a_road_becomes_one_way()
    {
        var road = AddRoad(RoadSegmentType.OneWayStraight);
        editor.Choose(tool);
        var end = road.createdTrafficNodes[1].Transform.Position;
        // The end of the road is clicked here instead of a lane. On a one-way road this must lead
        // to a message.
        Click(end);
        Click(At(4, 0));
        Assert.Contains("one-way", editor.News);

        editor.StartOver();
        road = AddRoad(RoadSegmentType.CustomStraightRoad);
        end = road.createdTrafficNodes[1].Transform.Position;
        Click(end);
        Click(At(4, 0));
        Press("Build");
        Assert.NotEmpty(Places());
        // The row was allowed when it was built. Making the nodes one-way afterwards must take it
        // away during ApplyChanges, without an error in the log.
        editor.Network.Pieces.Single().createdTrafficNodes.ForEach(node => node.IsOneWay = true);
        editor.MarkChanged<PiecesPart>();
        editor.ApplyChanges();
        Assert.Empty(Places());
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void A_bus_stop_lies_beside_its_road_and_moves_along_it()
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 40);
        editor.Choose(tool);
        Press("Bus stop");
        Click(At(-2, 0));
        // The second click sets how far along the road the stop lies, here 5 m. Its distance from
        // the road comes from the tool: the stop ends up at -5.25 although the click was at -2.
        Click(At(-2, 5));
        Press("Build");
        var stop = Assert.Single(Assert.Single(editor.Network.Pieces.Single().Parking.lineDatas).LineData);
        Assert.Equal(TrafficNodeType.TrafficPublicStop, stop.TrafficNodeType);
        Assert.Equal(0, Vector3.Distance(At(-5.25f, 5), stop.Transform.Position), 0.1f);

        Click(stop.Transform.Position);
        // The drag is done by hand instead of with the Drag helper, as the stop is selected
        // already and the change is to be built by the button.
        Assert.True(tool.BeginDrag(new(stop.Transform.Position, 1, Adds: false)));
        tool.DragTo(new(At(-5.25f, 0), 1, Adds: false));
        tool.EndDrag();
        Press("Build");
        Assert.Equal(0, Vector3.Distance(At(-5.25f, 0), Assert.Single(Places())), 1);
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void A_planned_row_is_built_when_the_author_goes_on_with_another_tool()
    {
        AddRoad(RoadSegmentType.StraightRoad);
        editor.Choose(tool);
        Click(At(2, 0));
        Click(At(2, 0));
        // Two clicks only plan the row, so nothing is built yet.
        Assert.Empty(Places());
        // Leaving the parking tool stands in for pressing Build. The six places appear once the
        // changes are applied.
        editor.Choose(editor.Tools[0]);
        editor.ApplyChanges();
        Assert.Equal(6, Places().Length);
    }

    [Fact]
    public void Neither_parking_places_nor_a_stop_are_built_on_others()
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 40);
        editor.Choose(tool);
        // Round 0 builds a row, round 1 tries the same row again and round 2 tries a bus stop
        // there. The count has to stay at 6, and the news must say "already" from round 1 on.
        for (var i = 0; i < 3; i++)
        {
            if (i == 2)
                Press("Bus stop");
            Click(At(2, 0));
            Click(At(2, 0));
            Press("Build");
            Assert.Equal(6, Places().Length);
            Assert.Equal(i > 0, editor.News.Contains("already"));
            // Clears the selection, so that the clicks of the next round start a new plan.
            tool.Deselect();
        }
    }

    /// <summary>Each of two roads has places between them. Then one road is moved towards the other.</summary>
    /// <param name="up">By how many metres it is raised.</param>
    [Theory]
    [InlineData(-6, 0, true)]
    [InlineData(-6, 6, false)]
    [InlineData(1, 0, false)]
    public void Roads_can_be_moved_together_unless_their_parked_cars_would_stand_in_each_other(float by, float up, bool isMistake)
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 40);
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 40, east: 20);
        editor.Choose(tool);
        // The second road is 20 m east, so its lane that faces the first road is at 20 - 2 = 18.
        // Both rows therefore lie between the roads.
        foreach (var lane in (float[])[2, 18])
        {
            Click(At(lane, 0));
            Click(At(lane, 0));
            Press("Build");
        }
        Assert.Equal(12, Places().Length);
        // Subtracting the middle leaves a pure offset along the roads' turned east axis. With -6
        // the roads are 14 m apart instead of 20 and the rows meet, unless the second road is also
        // raised by 6 m; with 1 they are 21 m apart.
        editor.Network.Pieces[1].Transform.Position += At(by, 0) - middle + new Vector3(0, up, 0);
        editor.MarkChanged<PiecesPart>();
        editor.ApplyChanges();
        var mistakes = DrivenTown.FindMistakes(EditorSession.Of(host).Network!);
        Assert.Equal(
            isMistake ? 1 : 0,
            mistakes.Count(static mistake => mistake.Text.Contains("Road 1 and Road 2 would stand in each other")));
    }

    /// <summary>
    /// By rounding, a part of a direction may exceed 1 a little. If this was corrected, the saved row would be read differently.
    /// </summary>
    [Fact]
    public void The_direction_of_a_row_is_read_as_it_was_written()
    {
        var row = new ParkingLineSettings { LineDirection = new(0, 0, 1.0000001f), NodeDirection = new(-1.0000001f, 0, 0) };
        // The literal becomes a float just above 1, and the comparison below is exact, so limiting
        // the parts to 1 would fail the test.
        SettingLimits.Apply(row);
        Assert.Equal((new(0, 0, 1.0000001f), new(-1.0000001f, 0, 0)), (row.LineDirection, row.NodeDirection));
    }

    /// <summary>Below the bridge, there are other places, or cars turn round at the end of a road.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    public void Places_on_a_bridge_may_lie_above_others_and_above_the_end_of_a_road(float north)
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 40);
        BuildSixAndMakeThemEight(2);
        // The bridge is 6 m up and crosses at a right angle. With north 0 it passes over the lower
        // row; with 50 it lies 10 m beyond the end of the lower road, which is at 40.
        var bridge = At(0, north) + new Vector3(0, 6, 0);
        Add(RoadSegmentType.StraightRoad, bridge, Yaw + 90, new() { ["crossroadWidth"] = 40f });
        editor.ApplyChanges();
        editor.Choose(tool);
        Click(At(20, north - 2));
        Click(At(3, north - 2));
        Press("Build");
        // Eight places below and six on the bridge.
        Assert.Equal(14, Places().Length);
        Assert.DoesNotContain(
            DrivenTown.FindMistakes(EditorSession.Of(host).Network!),
            static mistake => mistake.Text.Contains("parked ones of Road 2"));
    }

    [Fact]
    public void The_path_into_a_parking_place_can_be_changed_by_hand_and_stays_changed()
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 40);
        BuildSixAndMakeThemEight(2);
        // Copied to an array now, because the paths are looked up afresh after each build and the
        // old positions are needed for comparison.
        Vector3[] before = [.. PathsInto().Select(path => path.Nodes[3].Position)];
        Click(Places()[4]);
        // A single click works on the whole row, as further below. After the second click on the
        // same place, its own path can be changed.
        Click(Places()[4]);
        var point = before[4];
        Assert.True(tool.BeginDrag(new(point, 0.1f, Adds: false)));
        tool.DragTo(new(point + Vector3.UnitX, 0.1f, Adds: false));
        tool.EndDrag();
        Press("Build");
        // Moving the road and undoing it makes the row go through a rebuild and a restore, and the
        // changed point has to survive both.
        MoveRoad(At(2, 0), new(20, 0, 10));
        editor.Undo();

        Vector3[] after = [.. PathsInto().Select(path => path.Nodes[3].Position)];
        // Only the path into place 4 was changed, by 1 m, so the other seven must be where they
        // were.
        for (var place = 0; place < 8; place++)
            Assert.Equal(place == 4 ? 1 : 0, Vector3.Distance(before[place], after[place]), 0.01f);

        var first = PathsInto().First();
        // A click between the first two nodes inserts a new one there. With the row selected by
        // one click, this happens to the path of each place.
        var halfway = (first.Nodes[0].Position + first.Nodes[1].Position) / 2;
        editor.Choose(tool);
        Click(Places()[0]);
        Click(halfway);
        Press("Build");
        // The inserted node shifts the later ones by one, so the positions that were at index 3
        // are now at index 4.
        AssertSame(after, PathsInto().Select(path => path.Nodes[4].Position));
        Click(Places()[0]);
        Click(halfway);
        tool.Delete();
        Press("Build");
        // Deleting the inserted node moves them back to index 3.
        AssertSame(after, PathsInto().Select(path => path.Nodes[3].Position));

        static void AssertSame(IEnumerable<Vector3> expected, IEnumerable<Vector3> actual) =>
            Assert.All(expected.Zip(actual), pair => Assert.Equal(0, Vector3.Distance(pair.First, pair.Second), 0.01f));

        // Finds the path into each place among those that leave the start of the row's lane. The
        // result follows the order of LineData, so with one row its indices match those of Places.
        IEnumerable<Path> PathsInto()
        {
            var line = editor.Network.Pieces.Single().Parking.lineDatas.Single();
            var paths = line.SourcePath!.SourceTrafficNode!.Lanes[0].paths;
            return line.LineData.Select(place => paths.Single(path => path.ConnectedTrafficNode == place));
        }
    }

    [Fact]
    public void Walkways_that_were_changed_by_hand_stay_when_parking_places_beside_them_are_rebuilt()
    {
        AddRoad(RoadSegmentType.StraightRoad);
        BuildSixAndMakeThemEight(2);
        var changes = new WalkwayChanges(editor.Network);
        foreach (var node in WalkwayChanges.NodesOfPieces(editor.Network))
            node.MaxPathWidth = 2;
        // The widths are set between the creation of the WalkwayChanges and this call, which
        // records them so that they outlast a rebuild.
        changes.StoreChange();
        editor.MarkChanged<NetworkPart>();
        editor.ApplyChanges();
        // First checked after a rebuild of the whole network, and below after one of the row
        // alone.
        Assert.All(WalkwayChanges.NodesOfPieces(editor.Network), node => Assert.Equal(2, node.MaxPathWidth));

        Click(Places()[3]);
        Press("Build");
        Assert.All(WalkwayChanges.NodesOfPieces(editor.Network), node => Assert.Equal(2, node.MaxPathWidth));
    }

    /// <summary>The walkway used to stay divided there until the editor was opened again.</summary>
    [Fact]
    public void A_walkway_to_which_parking_places_of_another_road_are_joined_is_whole_again_when_they_are_gone()
    {
        AddRoad(RoadSegmentType.StraightRoad);
        AddRoad(RoadSegmentType.StraightRoad, east: 30);
        var walkways = CountWalkways();
        editor.Choose(tool);
        Click(At(2, 0));
        Click(At(6, 0));
        // Moves the start of the row to 18 m east, which is 12 m from the middle of the second
        // road. That brings the places to its walkway, although the row belongs to the first road.
        Drag(tool, editor.Network.Pieces[0].Transform.ToWorld(Plan.LineStartPointLocal), At(18, 0));
        Press("Build");
        // Makes sure that the places did change the walkways. Otherwise the last check would pass
        // without testing anything.
        Assert.NotEqual(walkways, CountWalkways());

        Click(Places()[0]);
        Press("Remove");
        Assert.Equal(walkways, CountWalkways());
    }

    /// <summary>Cars keep to the lane until they turn off, and pedestrians don't walk over it.</summary>
    [Fact]
    public void Parking_places_beside_a_bend_are_reached_along_its_lane()
    {
        AddRoad(RoadSegmentType.CustomStraightRoad, halfLength: 45);
        // Dragging the north end sideways and back is what bends the road.
        Drag(editor.Tools[1], At(0, 45), At(25, 35));
        // This is the middle line of the bent road and hides the field of the same name within
        // this test. At still uses the field.
        var middle = editor.Network.Pieces.Single().GetTempPath(0)!;
        var beside = PathHelper.GetPosition(middle, 0.5f);
        editor.Choose(tool);
        // The offset is turned 30 degrees further than the road was laid, roughly along the bend,
        // so that the click falls on the lane 2 m beside the middle line.
        Click(beside + Vector3.Transform(Vector3.UnitX * 2, Rotations.Yaw(Yaw + 30)));
        Click(beside);
        Press("Build");

        var line = editor.Network.Pieces.Single().Parking.lineDatas.Single();
        Assert.Equal(6, line.LineData.Count);
        var lane = line.SourcePath!;
        foreach (var place in line.LineData)
        {
            var pathIn = lane.SourceTrafficNode!.Lanes[0].paths.Single(path => path.ConnectedTrafficNode == place);
            // The way in is followed from its start until it first comes within 12 m of the place.
            // Up to there it must keep to the lane, and after that it may turn off.
            Assert.All(pathIn.WaypointPositions.TakeWhile(point => Vector3.Distance(point, place.Transform.Position) > 12), OnLane);
            OnLane(place.Lanes[0].paths.Single().EndPosition);
        }
        // Takes the midpoint of each connection between walkway nodes, but leaves out those whose
        // two ends belong to the same traffic node. The others must stay more than 3 m from the
        // middle line, so none of them may cut across the road.
        var walkways = from node in editor.Network.Root.GetInChildren<PedestrianNode>()
                       from next in node.DefaultConnectedPedestrianNodes
                       where node.ConnectedTrafficNode is null || node.ConnectedTrafficNode != next.ConnectedTrafficNode
                       select Vector3.Lerp(node.Transform.Position, next.Transform.Position, 0.5f);
        Assert.All(walkways, walkway => Assert.True(Vector3.Distance(PathHelper.GetAttachPoint(middle, walkway), walkway) > 3));

        // Allows 0.6 m between a point and the place on the lane that it attaches to.
        void OnLane(Vector3 point) => Assert.Equal(0, Vector3.Distance(PathHelper.GetAttachPoint(lane, point), point), 0.6f);
    }

    /// <summary>
    /// A bus stop beside a road that turns back used to replace the walkways on both sides by straight ones across the grass.
    /// </summary>
    [Fact]
    public void Walkways_follow_a_road_that_turns_back_after_a_bus_stop_is_built()
    {
        var road = AddRoad(RoadSegmentType.CustomStraightRoad);
        // Both ends get the same direction, which forces the road to turn back on itself between
        // them.
        var outwards = Rotations.Yaw(Yaw + 180);
        road.createdTrafficNodes[0].Transform.Place(At(-20, 0), outwards);
        road.createdTrafficNodes[1].Transform.Place(At(20, 0), outwards);
        BentRoad.Bend(road);
        editor.MarkChanged<NetworkPart>();
        editor.ApplyChanges();
        var line = editor.Network.Pieces.Single().GetTempPath(0)!;
        // The ends are 40 m apart, so the radius is 20 and the length about 62.8 m.
        Assert.Equal(20 * MathF.PI, line.GetPathLength(), 1f); // half a circle
        var middleLine = line.WaypointPositionArray;
        Vector3[] steps = [.. middleLine.Zip(middleLine.Skip(1), (a, b) => Vector3.Normalize(b - a))];
        // Neighbouring steps are unit vectors, so a dot product above 0.9 means that the line
        // turns by less than about 26 degrees from one to the next.
        Assert.All(steps.Zip(steps.Skip(1)), pair => Assert.True(Vector3.Dot(pair.First, pair.Second) > 0.9f, "a corner"));

        var beside = PathHelper.GetPosition(line, 0.5f);
        editor.Choose(tool);
        Press("Bus stop");
        Click(beside);
        Click(beside);
        Press("Build");
        Assert.Single(Places());
        var walkways = from node in editor.Network.Root.GetInChildren<PedestrianNode>()
                       from next in node.DefaultConnectedPedestrianNodes
                       where node.ConnectedTrafficNode is null || node.ConnectedTrafficNode != next.ConnectedTrafficNode
                       select Vector3.Lerp(node.Transform.Position, next.Transform.Position, 0.5f);
        // The distance is the smallest over all segments of the middle line. Straight walkways
        // across the inside of the bend would exceed 12 m, and ones on the road would fall below 3
        // m.
        Assert.All(walkways, walkway => Assert.InRange(
            middleLine.Zip(middleLine.Skip(1), (a, b) => Vector3.Distance(Math3d.ProjectPointOnLineSegment(a, b, walkway), walkway)).Min(),
            3,
            12));
    }

    [Fact]
    public void Parking_places_stay_beside_their_road_when_one_of_its_ends_is_dragged()
    {
        AddRoad(RoadSegmentType.StraightRoad);
        BuildSixAndMakeThemEight(2);
        Drag(editor.Tools[1], At(0, -25), At(8, -25));

        var line = editor.Network.Pieces.Single().Parking.lineDatas.Single();
        float[] distances = [.. line.LineData.Select(place =>
            Vector3.Distance(PathHelper.GetAttachPoint(line.SourcePath!, place.Transform.Position), place.Transform.Position))];
        Assert.Equal(8, distances.Length);
        // The distances are compared with each other and not with a fixed number: a row that kept
        // its old line beside the bent lane would show a spread.
        Assert.All(distances, distance => Assert.Equal(distances[0], distance, 0.6f)); // the lane bends now
        var settled = Places();
        // Applying everything once more must not shift the places any further, so the comparison
        // is exact.
        editor.MarkChanged<NetworkPart>();
        editor.ApplyChanges();
        Assert.Equal(settled, Places());
    }

    /// <summary>The lanes used to keep their direction, and then crossed each other and the pavements.</summary>
    [Fact]
    public void A_straight_road_with_parking_places_bends_when_its_end_is_dragged_sideways()
    {
        var road = AddRoad(RoadSegmentType.StraightRoad);
        BuildSixAndMakeThemEight(lane: 2);
        var end = editor.Network.Pieces.Single().createdTrafficNodes[1].Transform;
        Drag(editor.Tools[1], end.Position, end.Position + end.Right * 25);

        // Looked up again, since the checks are meant for the piece as it is after the drag.
        road = editor.Network.Pieces.Single();
        Assert.Equal(8, Places().Length);
        Path[] lanes = [.. RoadJunction.InnerLanesOf(road)];
        Assert.Equal(2, lanes.Length);
        // If each point of one lane is a lane's width from the other lane, the two run side by
        // side and don't cross.
        Assert.All(lanes[0].WaypointPositions, point =>
            Assert.Equal(Content.TownPieces.LaneWidth, Vector3.Distance(PathHelper.GetAttachPoint(lanes[1], point), point), 0.3f));
        Assert.Empty(DrivenTown.FindMistakes(EditorSession.Of(host).Network!));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Parking_places_stay_when_the_end_of_their_road_is_dragged_onto_another_road(bool isInterrupted)
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 45);
        AddRoad(RoadSegmentType.StraightRoad, east: 45, turn: 90);
        editor.Choose(tool);
        // The second road is centred 45 m east and turned by 90 degrees, so its lane is found at
        // -2 north instead of 2 east.
        foreach (var (lane, place) in ((Vector3, Vector3)[])[(At(2, 0), At(6, 20)), (At(45, -2), At(50, -6))])
        {
            Click(lane);
            Click(place);
            Press("Build");
        }
        Assert.Equal(12, Places().Length);

        editor.Choose(editor.Tools[1]);
        // The second road reaches from 20 to 70 m east. Its near end is dragged to the middle of
        // the first road, where the two have to join in a crossroad with three arms.
        editor.BeginDrag(new(At(20, 0), 1, Adds: false));
        editor.Tool.DragTo(new(At(0, 0), 1, Adds: false));
        // Here the tool is changed in the middle of the drag. Neither case calls EndDrag, so the
        // places must be kept without it.
        if (isInterrupted)
            editor.Choose(tool);
        editor.ApplyChanges();
        Assert.Equal(3, editor.Network.Pieces.Single(static piece => piece.IsCrossRoad).TrafficNodeCount);
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal(12, Places().Length);
    }

    [Fact]
    public void A_new_parking_line_can_start_from_a_saved_preset()
    {
        AddRoad(RoadSegmentType.StraightRoad);
        BuildSixAndMakeThemEight(2);
        Click(Places()[0]);
        var settings = Plan;
        settings.PositionSnapType = ParkingPositionSnapType.Custom;
        settings.PositionSnap = 4;
        settings.PlaceCount = 3;
        // The row's direction is dragged by a point 1 m in front of the first car: half the length
        // of a place plus 1, along the direction in which the car faces.
        var nose = Places()[0] + Vector3.Transform(settings.NodeDirection, Rotations.Yaw(Yaw)) * (settings.PlaceSize.Z / 2 + 1);
        // The target is 5 m east and 0.1 m north, about 1 degree off the road's east axis. The
        // direction has to snap to that axis, as the next check allows only 0.001.
        Drag(tool, nose, Places()[0] + (At(5, 0.1f) - middle));
        Assert.Equal(0, Vector3.Distance(Vector3.UnitX, settings.NodeDirection), 1e-3f);
        // The cars now stand side by side across the row, so the step from one place to the next
        // is the width of a place.
        Assert.Equal(settings.PlaceSize.X, settings.GetLocalLineOffset(1).Length(), 0.01f);
        Press("Save as preset");
        Press("Build");

        Press("Preset 1");
        Click(At(-2, 0));
        Click(At(-5, 0));
        // With a snap of 4 m taken from the preset, -9 and 1 become -8 and 0, which is checked
        // below.
        Drag(tool, editor.Network.Pieces.Single().Transform.ToWorld(Plan.LineStartPointLocal), At(-9, 1));
        Press("Build");
        // Turns the positions back into the road's frame. A negative X picks out the new row, as
        // the first one lies on the east side.
        Vector3[] places =
        [
            .. Places().Select(place => Vector3.Transform(place - middle, Rotations.Yaw(-Yaw))).Where(place => place.X < 0),
        ];
        // The number of places also comes from the preset.
        Assert.Equal(3, places.Length);
        Assert.Equal(0, Vector3.Distance(new(-8, 0, 0), places[0]), 0.01f);

        // The preset was saved before the two builds, so it takes three steps back to get behind
        // it.
        editor.Undo();
        editor.Undo();
        editor.Undo();
        Assert.DoesNotContain(tool.Buttons, button => button.Text == "Preset 1");
    }

    [Fact]
    public void Parking_places_stay_when_a_crossroad_splits_their_road_if_there_is_room()
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 45);
        editor.Choose(tool);
        Click(At(2, 0));
        Click(At(6, 10));
        Press("Build");
        var six = Places();

        // South of the row there is room, so the road is split into two parts and a crossroad
        // while the places stay.
        PutCrossroadOn(At(0, -15));
        Assert.Equal(3, editor.Network.Pieces.Length);
        Assert.All(Places().Zip(six), pair => Assert.Equal(0, Vector3.Distance(pair.First, pair.Second), 0.05f));
        Assert.Equal(6, Places().Length);
        // Single also checks that the row was not divided between the two parts. Each place still
        // needs one way out and a way in.
        Assert.All(editor.Network.Pieces.SelectMany(piece => piece.Parking.lineDatas).Single().LineData, place =>
        {
            Assert.Single(place.Lanes[0].paths);
            Assert.Contains(editor.Network.Paths, path => path.ConnectedTrafficNode == place);
        });
        editor.Undo();
        Assert.Equal(six, Places());

        // Now the crossroad falls among the places. Some have to go, but those that remain may not
        // move.
        PutCrossroadOn(At(0, 5));
        Assert.InRange(Places().Length, 1, 5);
        Assert.All(Places(), place => Assert.Contains(six, old => Vector3.Distance(place, old) < 0.05f));
        Assert.Contains("no room", editor.News);
        Assert.Equal([], host.LogLines.Errors);
    }

    [Theory]
    [InlineData(24, true)]
    [InlineData(40, false)]
    public void An_open_end_at_which_cars_would_turn_into_parked_ones_is_a_mistake(float east, bool isMistake)
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 30);
        editor.Choose(tool);
        Click(At(2, 0));
        Click(At(6, 2));
        Press("Build");
        // The road is 25 m long on each side of its centre, so adding 25 puts its near end exactly
        // at the given distance east: 24 m is too close to the parked cars, 40 m is not.
        AddRoad(RoadSegmentType.StraightRoad, east: east + 25, turn: 90);
        var mistakes = DrivenTown.FindMistakes(EditorSession.Of(host).Network!);
        Assert.Equal(isMistake ? 1 : 0, mistakes.Length);
        Assert.All(mistakes, static mistake => Assert.Contains("would hit parked ones", mistake.Advice));
    }

    void PutCrossroadOn(Vector3 place)
    {
        var pieces = editor.Tools[0];
        editor.Choose(pieces);
        pieces.Buttons.Single(button => button.Text == "Crossroad").Press();
        pieces.Click(new(place, 1, Adds: false));
        // Ends the placing, so that later clicks don't act on the new crossroad.
        pieces.Deselect();
        editor.ApplyChanges();
    }

    [Fact]
    public void Cars_get_into_a_parallel_parking_place_between_two_parked_cars()
    {
        AddRoad(RoadSegmentType.StraightRoad, halfLength: 45);
        editor.Choose(tool);
        Click(At(2, 0));
        Click(At(6, -30));
        var piece = editor.Network.Pieces.Single().Transform;
        var first = piece.ToWorld(Plan.LineStartPointLocal);
        var nose = Vector3.TransformNormal(Plan.NodeDirection, piece.World) * (Plan.PlaceSize.Z / 2 + 1);
        // Dragging the point in front of the first car to a spot 5 m north of it makes the cars
        // face along the road.
        Drag(tool, first + nose, first + At(0, 5) - middle);
        Press("Build");

        var places = editor.Network.Pieces.Single().Parking.lineDatas.Single().LineData;
        Assert.Equal(6, places.Count);
        foreach (var place in places)
        {
            // One path leads into the place and one leads out of it.
            Path[] paths = [.. editor.Network.Paths.Where(path => path.ConnectedTrafficNode == place), .. place.Lanes[0].paths];
            Assert.Equal(2, paths.Length);
            // The parked cars face north along the road. At(0, 1) - middle has length 1, as
            // ParkedCar needs for its direction.
            var parked = places.Where(other => other != place).Select(other => new ParkedCar(other.Transform.Position, At(0, 1) - middle));
            Assert.All(paths.SelectMany(PositionsAlong), car => Assert.DoesNotContain(parked, car.Touches));
        }
    }

    /// <summary>
    /// Puts a car on the path at about every tenth of each segment, facing along that segment.
    /// </summary>
    static IEnumerable<ParkedCar> PositionsAlong(Path path)
    {
        var points = path.WaypointPositionArray;
        for (var i = 1; i < points.Length; i++)
            for (float share = 0; share < 1; share += 0.1f)
                yield return new(Vector3.Lerp(points[i - 1], points[i], share), Vector3.Normalize(points[i] - points[i - 1]));
    }

    /// <summary>
    /// The outline of a car, 4.4 m long and 1.8 m wide, seen from above. Ahead must be a unit
    /// vector, because distances are measured by dot products with it.
    /// </summary>
    readonly record struct ParkedCar(Vector3 Place, Vector3 Ahead)
    {
        const float HalfLength = 2.2f, HalfWidth = 0.9f;

        /// <summary>
        /// Checked both ways, because a corner of one car can be inside the other while no outline
        /// point of the other is inside the first.
        /// </summary>
        public bool Touches(ParkedCar other) => Outline().Any(other.Covers) || other.Outline().Any(Covers);

        IEnumerable<Vector3> Outline()
        {
            // Nine steps on each long side give 18 points, 0.55 m apart, with the four corners
            // among them.
            for (float along = -1; along <= 1; along += 0.25f)
                foreach (var side in (float[])[-HalfWidth, HalfWidth])
                    yield return Place + Ahead * (along * HalfLength) + Ahead.RightOnGround() * side;
        }

        /// <summary>
        /// The comparisons are strict, so cars that only share an edge don't touch.
        /// </summary>
        bool Covers(Vector3 point) => MathF.Abs(Vector3.Dot(point - Place, Ahead)) < HalfLength
            && MathF.Abs(Vector3.Dot(point - Place, Ahead.RightOnGround())) < HalfWidth;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Cars_use_parking_places_that_were_changed_and_moved(int nodes)
    {
        AddRoad(RoadSegmentType.StraightRoad);
        BuildSixAndMakeThemEight(2, nodes);
        MoveRoad(At(2, 0), new(20, 0, 10));
        OpenTown(host);
        Assert.Empty(EditorSession.Of(host).Mistakes);

        var entities = DefaultWorldHolder.Of(host).Entities;
        var cars = entities.Query().All<TrafficTag, SpeedComponent>();
        var watch = new ParkingWatch(entities);
        // Stops as soon as four cars have left their places, or after 600 simulated seconds. The
        // cars are looked at once a second, after 50 steps of 0.02 s.
        for (var second = 0; second < 600 && watch.DroveAway < 4; second++)
        {
            for (var frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            foreach (var car in cars.ToArray())
                watch.Update(car);
        }
        Assert.InRange(watch.DroveAway, 4, 20);
    }

    /// <summary>
    /// Exists only while the tool shows exactly one group of settings, so a row has to be planned
    /// or selected first.
    /// </summary>
    ParkingLineSettings Plan => (ParkingLineSettings)tool.Settings.Single().Target;

    /// <param name="nodes">How many ends of the road are clicked. With none, the lane is clicked.</param>
    void BuildSixAndMakeThemEight(float lane, int nodes = 0)
    {
        editor.Choose(tool);
        if (nodes == 0)
            Click(At(lane, 0));
        // The first click is on the south end and the second on the north end. They are expected
        // at 25 m, so this fits only roads of the default length.
        for (var i = 0; i < nodes; i++)
            Click(At(0, i == 0 ? -25 : 25));
        // Lies on the same side as the lane: 2 gives (6, -16) and -2 gives (-6, 16).
        Click(At(lane * 3, lane * -8));
        Press("Build");
        Assert.Equal(6, Places().Length);
        var spacing = Vector3.Distance(Places()[0], Places()[1]);

        // Selects the finished row again, so that its settings can be changed. More places must
        // lengthen the row and not squeeze it. The parking tool stays chosen, and callers rely on
        // that for their next clicks.
        Click(Places()[3]);
        Plan.PlaceCount = 8;
        SettingLimits.Apply(Plan); // as after each change in the list of settings
        Press("Build");
        Assert.Equal(spacing, Vector3.Distance(Places()[0], Places()[1]), 0.01f);
    }

    void MoveRoad(Vector3 from, Vector3 offset) => Drag(editor.Tools[0], from, from + offset);

    /// <summary>
    /// Drags from one world position to another and applies the result. The assertion makes a drag
    /// that finds nothing to hold fail here, and the given tool remains chosen.
    /// </summary>
    void Drag(EditorTool with, Vector3 from, Vector3 to)
    {
        editor.Choose(with);
        Assert.True(with.BeginDrag(new(from, 1, Adds: false)));
        with.DragTo(new(to, 1, Adds: false));
        with.EndDrag();
        editor.ApplyChanges();
    }

    /// <summary>
    /// Converts metres in the frame of the turned roads into a world position. Subtracting middle
    /// from the result leaves a pure offset or direction in that frame.
    /// </summary>
    static Vector3 At(float east, float north) => middle + Vector3.Transform(new(east, 0, north), Rotations.Yaw(Yaw));

    /// <summary>
    /// The setting is measured from the centre, so 25 puts the ends at -25 and 25. The piece is
    /// found again by its name once the changes are applied.
    /// </summary>
    RoadSegmentCreator AddRoad(RoadSegmentType type, float halfLength = 25, float east = 0, float turn = 0)
    {
        var name = EditedNetwork.NameOf(Add(type, At(east, 0), Yaw + turn, new() { ["crossroadWidth"] = halfLength }));
        editor.ApplyChanges();
        return editor.Network.FindOrNull<RoadSegmentCreator>(name)!;
    }

    /// <summary>
    /// Ordered by piece, then by row, then along the row. Tests depend on this when they index the
    /// result or compare it in pairs.
    /// </summary>
    Vector3[] Places() =>
    [
        .. editor.Network.Pieces.SelectMany(piece => piece.Parking.lineDatas).SelectMany(line => line.LineData)
            .Select(place => place.Transform.Position),
    ];

    /// <summary>
    /// Sums the connections listed by each node, so the number changes when a walkway is divided or
    /// joined.
    /// </summary>
    int CountWalkways() => editor.Network.Root.GetInChildren<PedestrianNode>().Sum(node => node.DefaultConnectedPedestrianNodes.Count());
}
