using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>How an author changes existing road pieces.</summary>
public class RoadShapingTest
{
    static readonly Vector3 place = new(300, 0, 200);

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;
    readonly RoadSegmentCreatorConfig config = new() { LaneWidth = 4 };

    public RoadShapingTest() => scene = host.Load("Roads", _ => { });

    /// <summary>The road runs 100 m to the north. The road that crosses it has two lanes. Numbers are metres along the road.</summary>
    [Theory]
    [InlineData(new[] { 50f }, new[] { 0f, 41, 59, 100 })]
    [InlineData(new[] { 70f, 30 }, new[] { 0f, 21, 39, 61, 79, 100 })]
    [InlineData(new[] { 0f }, new[] { 9f, 100 })]
    [InlineData(new[] { 2f }, new[] { 11f, 100 })]
    public void A_road_is_split_where_others_cross_it(float[] crossings, float[] expectedEnds)
    {
        var road = Create(RoadSegmentType.CustomStraightRoad);
        road.SetLine([place, At(0, 45), At(0, 100)]);
        var across = Create(RoadSegmentType.StraightRoad);

        var parts = road.Split([.. crossings.Select(distance => (At(0, distance), across))], cutOffset: 1);

        Assert.Equal(
            expectedEnds,
            parts.SelectMany(part => part.createdTrafficNodes).Select(node => MathF.Round(node.Transform.Position.Z - place.Z, 1)));
        Assert.Equal(
            Enumerable.Range(1, parts.Count).Select(number => $"{road.Object.Name}_part{number}"),
            parts.Select(part => part.Object.Name));
        Assert.All(GetPaths([.. parts]), path => Assert.Equal(2, MathF.Abs(path.StartPosition.X - place.X), 0.01f));
    }

    [Fact]
    public void Pieces_are_placed_on_a_grid_then_turned_joined_and_removed()
    {
        var roads = scene.Create("Roads").Add<RoadParent>();
        var placer = roads.Object.Add<RoadSegmentPlacer>(p =>
        {
            p.roadNodeParent = roads;
            p.RoadSegmentCreatorTemplate = RoadSegmentTemplate.Create(config, new SharedLightStateContainer());
        });
        var crossroad = placer.AddRoadSegmentCreator(At(1, 2), c => c.roadSegmentType = RoadSegmentType.DefaultCrossRoad);
        var street = placer.AddRoadSegmentCreator(At(49, 4), c => c.roadSegmentType = RoadSegmentType.StraightRoad);
        AssertSame(At(2.5f, 2.5f), crossroad.Transform.Position);
        AssertSame(At(47.5f, 2.5f), street.Transform.Position);

        placer.Connect();
        Assert.Equal(0, CountPathsBetween());
        placer.RotateSegment(street.RoadSegment!, new(0, 90, 0));
        street.Transform.Position += new Vector3(4, 0, -2);
        placer.SnapObject(street.Transform);
        placer.Connect();
        AssertSame(At(52.5f, 2.5f), street.Transform.Position);
        Assert.Equal(2, CountPathsBetween());

        placer.DestroySegment(street.RoadSegment!);
        placer.AddSceneSegments();
        Assert.Equal([crossroad.RoadSegment!], placer.CreatedSegments);

        int CountPathsBetween() => roads.Object.GetInChildren<Path>().Count(path => path.IsExternal);
    }

    /// <summary>The road runs 100 m to the north. It is extended, and its old end becomes a bend.</summary>
    [Theory]
    [InlineData(40, 130)]
    [InlineData(-30, -40)]
    public void A_road_is_extended_from_its_nearer_end_and_shortened_again(float x, float z)
    {
        var road = Create(RoadSegmentType.CustomStraightRoad);
        road.SetLine([place, At(0, 100)]);

        road.ContinuePath(At(x, z));

        var lanes = GetPaths(road);
        Assert.Equal(2, lanes.Length);
        foreach (var lane in lanes)
            foreach (var corner in (Vector3[])[place, At(0, 100), At(x, z)])
                Assert.InRange(Vector3.Distance(PathHelper.GetAttachPoint(lane, corner), corner), 1.8f, 2.4f);

        // The new end is 50 m from the bend.
        var end = road.createdTrafficNodes.MinBy(node => Vector3.Distance(node.Transform.Position, At(x, z)))!;
        var bend = At(0, z > 0 ? 100 : 0);
        road.CutSegment(end, 30);
        AssertSame(Vector3.Lerp(bend, At(x, z), 0.4f), end.Transform.Position);
        Assert.All(GetPaths(road), lane => Assert.InRange(lane.GetPathLength(), 117, 123));
    }

    /// <summary>A one-way road has no lane back.</summary>
    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void Cars_turn_round_at_the_end_of_a_road(bool oneWay, int expectedTurns)
    {
        var road = Create(RoadSegmentType.CustomStraightRoad, c =>
        {
            c.laneCount = 2;
            c.oneWay = oneWay;
        });
        road.SetLine([place, At(0, 100)]);
        var end = road.createdTrafficNodes[1];

        RoadSceneUtils.CreateUTurnPaths(end, stretchFactor: 2, angle: 60, direction: 1);

        List<Path> turns = [];
        end.IterateExternalPaths((path, _) => turns.Add(path));
        Assert.Equal(expectedTurns, turns.Count);
        Assert.Equal(oneWay, end.TrafficNodeType == TrafficNodeType.DestroyVehicle);
        foreach (var turn in turns)
        {
            Assert.Equal(2 * (place.X - turn.StartPosition.X), turn.EndPosition.X - turn.StartPosition.X, 0.01f);
            Assert.All(turn.WaypointPositionArray, point => Assert.InRange(point.Z, place.Z + 99.9f, place.Z + 120));
        }
    }

    [Fact]
    public void A_path_that_is_attached_to_two_roads_connects_them()
    {
        var crossroad = Create(RoadSegmentType.DefaultCrossRoad);
        TrafficNode[] roads = [.. crossroad.createdTrafficNodes];
        Path path = GetPaths(crossroad).First(path => path.SourceTrafficNode == roads[0] && path.ConnectedTrafficNode == roads[2]);
        var before = roads[1].Lanes[0].paths.Count;

        PathAttachHelper.Attach(new PathAttachHelper.PathAttachInfo(path, roads[1], roads[3])
        {
            AttachToNodes = true,
            ShouldReparent = true,
            IsRightSide = true
        });

        Assert.DoesNotContain(path, roads[0].Lanes[0].paths);
        Assert.Equal(before + 1, roads[1].Lanes[0].paths.Count);
        AssertSame(roads[1].GetLanePosition(0, leftLane: false), path.StartPosition);
        AssertSame(roads[3].GetLanePosition(0, leftLane: true), path.EndPosition);

        roads[3].Transform.Position += new Vector3(4, 0, 1);
        PathAttachHelper.Reattach(path, rightSide: true);
        path.CreatePath();
        AssertSame(roads[3].GetLanePosition(0, leftLane: true), path.EndPosition);
    }

    /// <summary>The roads to the west and east are one-way: one leads to the crossroad, the other away from it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_way_roads_lead_to_a_crossroad_or_away_from_it(bool westTakesCars)
    {
        var crossroad = Create(RoadSegmentType.MergeCrossRoadToOneWayRoad, c =>
        {
            c.directionCount = 4;
            c.SetEnterFlagOfOneWay(0, westTakesCars);
            c.SetEnterFlagOfOneWay(1, !westTakesCars);
        });

        var paths = GetPaths(crossroad);
        TrafficNode[] oneWay = [.. crossroad.createdTrafficNodes.Where(node => node.IsOneWay).OrderBy(node => node.Transform.Position.X)];
        Assert.Equal([westTakesCars, !westTakesCars], oneWay.Select(node => paths.Any(path => path.ConnectedTrafficNode == node)));
        Assert.Equal([!westTakesCars, westTakesCars], oneWay.Select(node => paths.Any(path => path.SourceTrafficNode == node)));
    }

    [Fact]
    public void Paths_across_a_crossroad_adapt_when_a_road_becomes_wider_or_one_way()
    {
        var crossroad = Create(RoadSegmentType.DefaultCrossRoad);
        var north = crossroad.createdTrafficNodes[2];
        var before = GetPathsFrom(north)[0].StartPosition;

        north.LaneWidth = 7;
        crossroad.UpdatePaths(north);
        Assert.Equal(3, GetPathsFrom(north).Length);
        Assert.All(GetPathsFrom(north), path => Assert.Equal(1.5f, Vector3.Distance(before, path.StartPosition), 0.01f));

        north.IsOneWay = north.IsEndOfOneWay = true;
        crossroad.UpdatePaths(north);
        Assert.Empty(GetPathsFrom(north));

        Path[] GetPathsFrom(TrafficNode node) => [.. GetPaths(crossroad).Where(path => path.SourceTrafficNode == node)];
    }

    [Fact]
    public void Both_crosswalks_at_a_corner_lead_to_a_node_that_is_added_there()
    {
        var crossroad = Create(RoadSegmentType.DefaultCrossRoad);
        var crosswalk = crossroad.createdTrafficNodes[0].GetCrosswalkNode(0)!;

        crossroad.AddCornerNodes([crosswalk.Transform.Position + new Vector3(0.5f, 0, 0.5f)], canSpawnAtNodes: false, customWidth: 3);

        var corner = crossroad.cornerPedestrianNodes[^1];
        Assert.Contains(crosswalk, corner.DefaultConnectedPedestrianNodes);
        Assert.Equal(2, corner.DefaultConnectedPedestrianNodes.Select(node => node.ConnectedTrafficNode).Distinct().Count());
        Assert.Equal((0, 3), (corner.ChanceToSpawn, corner.MaxPathWidth));
        var crosswalkWidth = crosswalk.MaxPathWidth;
        crossroad.SetCustomPedestrianWidth(5, includeCrosswalk: false);
        Assert.Equal((5, crosswalkWidth), (corner.MaxPathWidth, crosswalk.MaxPathWidth));
        Assert.Same(corner, crossroad.GetClosestPedestrianNode(corner.Transform.Position, includeCornerNodes: true));
        Assert.Same(crosswalk, crossroad.GetClosestPedestrianNode(corner.Transform.Position, includeCornerNodes: false));
    }

    [Theory]
    [InlineData(PedestrianCornerConnectionType.Straight, 0)]
    [InlineData(PedestrianCornerConnectionType.Corner, 4)]
    public void Pedestrians_get_round_each_corner_of_a_crossroad_without_crossing_a_road(
        PedestrianCornerConnectionType type,
        int cornerNodes)
    {
        var crossroad = Create(RoadSegmentType.DefaultCrossRoad, c => c.Crosswalks.pedestrianCornerConnectionType = type);

        Assert.Equal(cornerNodes, crossroad.cornerPedestrianNodes.Count);
        foreach (var end in crossroad.GetAllCrosswalkNodes())
        {
            var next = Assert.Single(end.GetConnectedNodes(), node => node.ConnectedTrafficNode != end.ConnectedTrafficNode);
            if (next.ConnectedTrafficNode is null)
                next = Assert.Single(next.GetConnectedNodes(), node => node != end);
            var corner = (end.Transform.Position + next.Transform.Position) / 2 - place;
            Assert.NotSame(end.ConnectedTrafficNode, next.ConnectedTrafficNode);
            Assert.Equal(MathF.Abs(corner.X), MathF.Abs(corner.Z), 0.1f);
        }
    }

    [Fact]
    public void Walkways_are_placed_node_by_node()
    {
        var walkways = scene.Create("walkways").Add<PedestrianNodeCreator>(c => c.connectWithPreviousNode = true);
        var start = walkways.Create(place + new Vector3(0.2f, 0, -0.1f));
        var end = walkways.Create(At(20, 0));
        walkways.connectWithPreviousNode = false;

        var middle = walkways.Create(At(10, 0.2f));
        var aside = walkways.Create(At(10, 8));

        walkways.SetNodeNewPosition(aside, aside.Transform.Position, new(0.9f, 0.3f, -2.1f));
        AssertSame(At(11, 6) + Vector3.UnitY * 0.3f, aside.Transform.Position);
        AssertSame(place, start.Transform.Position);
        Assert.Equal([start, end], middle.DefaultConnectedPedestrianNodes);
        Assert.False(start.ConnectedTo(end));
        Assert.Empty(aside.DefaultConnectedPedestrianNodes);

        aside.AddNode(end);
        walkways.UpdateAllScenePedestrianNodesData();
        walkways.ClearPartialConnection();
        Assert.Empty(aside.DefaultConnectedPedestrianNodes);
        Assert.Equal([middle], end.DefaultConnectedPedestrianNodes);
    }

    /// <summary>The deck is 3 m high and has no collider, so the pointer only finds it if it searches meshes.</summary>
    [Fact]
    public void The_pointer_also_finds_ground_without_a_collider()
    {
        scene.Create("Deck").Add<MeshRenderer>(deck =>
        {
            deck.Mesh = new() { Positions = [new(-1, 0, -1), new(-1, 0, 1), new(1, 0, -1)], Triangles = [0, 1, 2] };
            deck.Mesh.RecalculateBounds();
            deck.Transform.Place(At(4, 4) + new Vector3(0, 3, 0), Rotations.Yaw(30));
            deck.Transform.LocalScale = new(5, 1, 5);
        });
        var walkways = scene.Create("walkways").Add<PedestrianNodeCreator>(c => c.autoAttachToSurface = true);
        Assert.NotEqual(3, walkways.GetCursorPosition(Above(3, 4))?.Y);

        walkways.attachType = PedestrianNodeCreator.AttachType.Mesh;
        AssertSame(At(3, 4) + new Vector3(0, 3, 0), walkways.GetCursorPosition(Above(3, 4))!.Value);
        Assert.Null(walkways.GetCursorPosition(Above(12, 12)));
    }

    /// <summary>A ray from above takes the place of the mouse pointer.</summary>
    [Fact]
    public void Walkways_are_placed_with_the_pointer()
    {
        var walkways = scene.Create("walkways").Add<PedestrianNodeCreator>(c => c.pedestrianNodeCreatorConfig = new());
        PedestrianNode start = PutDown(0, 0), end = PutDown(20, 0), middle = PutDown(10, 0);
        walkways.Spawn(Above(0, 0));
        Assert.True(middle.HasDoubleConnection(start));
        walkways.Spawn(Above(20, 0));
        Assert.True(middle.HasDoubleConnection(end));

        walkways.Create(Above(4, 0.6f));
        var hanging = walkways.TempPedestrianNode!;
        walkways.HandleCursor(new(place + Vector3.UnitY, new(0, 0.1f, 1)));
        AssertSame(At(4, 0.5f), hanging.Transform.Position);
        walkways.Spawn(Above(4, 0.6f));
        Assert.Equal([start, middle], hanging.DefaultConnectedPedestrianNodes);
        AssertSame(At(4, 0), hanging.Transform.Position);

        walkways.selectionMode = PedestrianNodeCreator.SelectionMode.Multiple;
        Assert.True(walkways.TryToSelectNode(Above(4, 0)));
        Assert.True(walkways.TryToSelectNode(Above(10, 0)));
        Assert.False(walkways.TryToSelectNode(Above(4, 0)));
        Assert.Equal([middle], walkways.SelectedPedestrianNodes);

        walkways.HandleSelectedNodeButton(middle);
        Assert.False(middle.Exists());
        Assert.True(hanging.HasDoubleConnection(end));

        var road = scene.Create(TrafficNodeTemplate.Default).Get<TrafficNode>()!;
        road.Transform.Position = At(0, 20);
        walkways.selectionMode = PedestrianNodeCreator.SelectionMode.Single;
        walkways.Select([end]);
        walkways.Spawn(Above(0, 20));
        Assert.Null(end.ConnectedTrafficNode);
        walkways.allowConnectTrafficNode = true;
        walkways.Spawn(Above(0, 20));
        Assert.Same(road, end.ConnectedTrafficNode);

        PedestrianNode PutDown(float right, float ahead)
        {
            walkways.Create(Above(right, ahead));
            walkways.Spawn(Above(right, ahead));
            return walkways.SelectedNode!;
        }
    }

    [Fact]
    public void Pedestrians_still_cross_a_dead_end_after_it_was_moved()
    {
        var end = Create(RoadSegmentType.CustomSegment);
        end.EnsureTrafficNodes(1);

        end.SetNodePosition(end.createdTrafficNodes[0], At(0, 5));

        Assert.True(end.createdTrafficNodes[0].TrafficNodeCrosswalk!.HasConnection);
    }

    [Fact]
    public void Lanes_keep_their_distance_in_bends()
    {
        var road = Create(RoadSegmentType.CustomStraightRoad, c => c.laneCount = 2);
        road.SetLine([place, At(0, 40), At(30, 70), At(90, 70)]);

        var lanes = GetPaths(road);
        foreach (var lane in lanes)
            foreach (var point in lane.WaypointPositions)
                Assert.All(
                    lanes,
                    other =>
                        Assert.InRange(other == lane ? 4 : Vector3.Distance(PathHelper.GetAttachPoint(other, point), point), 3.99f, 100));
    }

    /// <summary>
    /// The road has a control node every 5 m. With a minimum of 20 m every third one is kept, because the distances of 5, 10 and 15 m from
    /// the last one are added up.
    /// </summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(20, 8)]
    [InlineData(900, 3)]
    public void A_straight_road_loses_points_that_it_does_not_need(float minDistance, int expectedPoints)
    {
        var road = Create(RoadSegmentType.CustomStraightRoad);
        road.SetLine([.. Enumerable.Range(0, 21).Select(i => At(0, 5 * i))]);

        config.MinStripAngle = 1;
        config.MinStripDistance = minDistance;
        Assert.Equal(21 - expectedPoints, road.StripNodes());

        Assert.All(GetPaths(road), path => Assert.Equal(expectedPoints, path.WayPoints.Count));
    }

    [Fact]
    public void Planned_paths_to_parking_places_stay_when_a_node_of_their_road_moves()
    {
        var road = Create(RoadSegmentType.CustomSegment, c => c.crossroadWidth = 25);
        var start = road.createdTrafficNodes[0];
        var lane = road.Parking.parkingSourcePath = start.Lanes[0].paths[0];
        road.Parking.tempParkingLineSettings.ParkingLineSettings.LineStartPointLocal = new Vector3(8, 0, -5);
        var path = road.CreateTempParkingPaths(exitPath: false, At(2, -8), At(4, -5))!;
        Vector3[] Inner() => [.. path.Nodes.Skip(1).Select(node => node.Position)];
        var before = Inner();

        road.MoveNode(start, start.Transform.Position + new Vector3(3, 0, -4), start.Transform.Rotation * Rotations.Yaw(20));
        AssertSame(lane.StartPosition, path.StartPosition);
        AssertAllMoved(Vector3.Zero);
        road.RecalcuteParkingPaths(Vector3.UnitX);
        AssertSame(lane.StartPosition, path.StartPosition);
        AssertAllMoved(Vector3.UnitX);

        road.Parking.enterPathOffsets[2, 2] = Vector3.One;
        road.ParkingAddPathNode(path, 1);
        Assert.Equal((2, 3, Vector3.One), Assert.Single(road.Parking.enterPathOffsets.All));
        road.ParkingRemovePathNode(path, 3);
        Assert.Empty(road.Parking.enterPathOffsets.All);

        void AssertAllMoved(Vector3 by)
        {
            foreach (var (old, now) in before.Zip(Inner()))
                AssertSame(old + by, now);
        }
    }

    [Fact]
    public void Cars_get_into_every_parking_place_and_out_again()
    {
        var road = Create(RoadSegmentType.CustomSegment, c => c.crossroadWidth = 25);
        var before = CountObjects();
        var lane = road.createdTrafficNodes[0].Lanes[0].paths[0];
        road.Parking.parkingSourcePath = lane;
        var preset = road.Parking.tempParkingLineSettings.ParkingLineSettings;
        preset.PlaceCount = 5;
        preset.PlaceSize = new Vector3(2.5f, 1, 5);
        preset.LineStartPointLocal = new Vector3(8, 0, -5);
        preset.NodeDirection = Vector3.UnitX;
        road.CreateTempParkingPaths(exitPath: false, At(2, -8), At(4, -5));
        road.CreateTempParkingPaths(exitPath: true, At(4, -5), At(2, -2))!.WayPoints[0].BackwardDirection = true;
        preset.InitialPathSpeedLimit = 10;
        road.ParkingConfigChanged();

        Check(road.CreateParkingLine()!);
        var after = CountObjects();

        // After the parking line was opened for editing and closed again, it must be the same.
        road.EditParkingLine(0);
        Assert.Empty(road.Parking.lineDatas);
        road.Parking.enterPathOffsets[5, 1] = Vector3.One; // this place no longer exists
        road.Parking.enterPathOffsets[0, 3] = Vector3.One;
        Check(road.CreateParkingLine()!);
        Assert.Equal(after, CountObjects());
        road.RemoveTrafficNode(road.Parking.lineDatas[0].LineData[2]);
        Assert.Equal(4, road.Parking.lineDatas[0].LineData.Count);
        road.ReattachExitParkingPaths();
        road.ClearParkingLine(-1);
        Assert.Equal(before, CountObjects());

        void Check(ParkingLineData line)
        {
            Assert.Equal(5, line.PedestrianNodes.Count);
            for (var i = 0; i < 5; i++)
            {
                var node = line.LineData[i];
                AssertSame(At(8, -5 + 2.5f * i), node.Transform.Position);
                var enter = Assert.Single(road.createdTrafficNodes[0].Lanes[0].paths, path => path.ConnectedTrafficNode == node);
                var exit = Assert.Single(node.Lanes[0].paths);
                AssertSame(lane.StartPosition, enter.StartPosition);
                AssertSame(node.Transform.Position, enter.EndPosition);
                AssertSame(node.Transform.Position, exit.StartPosition);
                Assert.Same(lane, exit.ConnectedPath);
                AssertSame(exit.EndPosition, PathHelper.GetAttachPoint(lane, exit.EndPosition));
                Assert.True(exit.WayPoints[0].BackwardDirection);
                Assert.Equal(10, enter.WayPoints[0].SpeedLimit);
            }
        }
    }

    /// <summary>The entrance must start at the road's end, even if a path of the road was chosen for it before.</summary>
    [Theory]
    [InlineData(ParkingConnectionSourceType.Node, 1)]
    [InlineData(ParkingConnectionSourceType.SingleNode, 0)]
    public void Cars_reach_a_parking_place_from_an_end_of_the_road(ParkingConnectionSourceType connection, int exitIndex)
    {
        var road = Create(RoadSegmentType.CustomSegment, c => c.crossroadWidth = 25);
        road.Parking.parkingSourcePath = road.createdTrafficNodes[0].Lanes[0].paths[0];
        road.ClearAutoPaths();
        road.Parking.parkingConnectionSourceType = connection;
        var south = road.Parking.sourceTrafficNode = road.createdTrafficNodes[0];
        road.Parking.targetTrafficNode = road.createdTrafficNodes[1];
        road.Parking.tempParkingLineSettings.ParkingLineSettings.LineStartPointLocal = new Vector3(8, 0, 0);

        road.CreateTempParkingPaths(exitPath: false);
        road.CreateTempParkingPaths(exitPath: true);
        var place = Assert.Single(road.CreateParkingLine()!.LineData);

        var enter = Assert.Single(south.Lanes[0].paths);
        var exit = Assert.Single(place.Lanes[0].paths);
        var end = road.createdTrafficNodes[exitIndex];
        Assert.Same(place, enter.ConnectedTrafficNode);
        Assert.Same(end, exit.ConnectedTrafficNode);
        AssertSame(south.GetLanePosition(0, leftLane: false), enter.StartPosition);
        AssertSame(end.GetLanePosition(0, leftLane: true), exit.EndPosition);
    }

    [Fact]
    public void A_new_end_of_a_road_copies_an_existing_end_or_follows_the_settings()
    {
        var road = Create(RoadSegmentType.CustomSegment, c => c.Crosswalks.customCrossWalk = true);
        road.SetPedestrianEnabledState(road.createdTrafficNodes[1].TempCreatorLocalIndex, false);

        Assert.False(road.AddTrafficNode(At(20, 0)).TrafficNodeCrosswalk!.Enabled);
        config.NewNodeSettings = new TempNodeSettings { LaneCount = 3, LaneWidth = 5 };
        Assert.Equal(15, road.AddTrafficNode(NewNodeSettingsType.Unique).CalculatedRouteWidth, 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_single_lane_is_extended_into_a_road(bool external)
    {
        var crossroad = Create(RoadSegmentType.DefaultCrossRoad, c => c.laneCount = 2);
        crossroad.ConvertToCustom();
        var south = crossroad.createdTrafficNodes[0];

        var end = LaneExtrude.StartLaneExtrude(crossroad, south, laneIndex: 1, external)
            .CreateLaneExtrude(At(external ? -20 : 20, -4), Rotations.Yaw(external ? 270 : 90));

        // Cars keep right: the inner lanes of the south end lie to the east, and
        // lead into the new road. The external lanes take cars from it.
        Path path = Assert.Single(GetPaths(crossroad), path => path.SourceTrafficNode == end || path.ConnectedTrafficNode == end);
        Assert.Equal(external, path.SourceTrafficNode == end);
        AssertSame(end.Transform.Position, external ? path.StartPosition : path.EndPosition);
        Assert.Equal(external ? -6 : 6, (external ? path.EndPosition : path.StartPosition).X - place.X, 0.01f);
        Assert.Equal(!external, end.IsEndOfOneWay);
    }

    [Fact]
    public void A_road_follows_the_ground_over_a_ramp()
    {
        AddGround(At(0, 0), 0);
        AddGround(At(0, 50) + Vector3.UnitY * 1.57f, -3); // degrees: it climbs to the north from z = 20
        PhysicsWorld.Of(host).Sync();
        var road = Create(RoadSegmentType.CustomStraightRoad);
        road.SetLine([At(0, -20), At(0, 60)]);

        road.AlignCustomPath();

        Assert.InRange(road.createdTrafficNodes[1].Transform.Position.Y, 1, 3);
        foreach (var path in GetPaths(road))
            for (var part = 0.02f; part < 1; part += 0.02f)
            {
                var point = PathHelper.GetPosition(path, part);
                Assert.True(PathAttachHelper.CastPoint(PhysicsWorld.Of(host), point, out var ground, Layers.Everything));
                Assert.InRange(point.Y - ground.Point.Y, -0.15f, 0.15f);
            }

    }

    [Fact]
    public void A_crossroad_on_a_slope_stays_in_one_piece()
    {
        AddGround(At(0, 0) + Vector3.UnitY * 7, -4);
        PhysicsWorld.Of(host).Sync();
        var crossroad = Create(RoadSegmentType.DefaultCrossRoad);

        crossroad.SnapNodes();

        Assert.Equal(7, crossroad.Transform.Position.Y, 0.01f);
        Assert.InRange(
            crossroad.createdTrafficNodes[2].Transform.Position.Y - crossroad.createdTrafficNodes[0].Transform.Position.Y,
            1.6f, 1.8f);
        foreach (var path in GetPaths(crossroad))
        {
            Assert.Equal(path.SourceTrafficNode!.Transform.Position.Y, path.StartPosition.Y, 0.01f);
            Assert.Equal(path.ConnectedTrafficNode!.Transform.Position.Y, path.EndPosition.Y, 0.01f);
        }
    }

    void AddGround(Vector3 middle, float slope)
    {
        var o = scene.Create("Ground");
        o.Transform.Place(middle - Vector3.UnitY * 0.5f, Rotations.Euler(slope, 0, 0));
        o.Add<BoxCollider>(box => box.Size = new Vector3(40, 1, 60));
    }

    /// <param name="yaw">The roundabout's rotation before it takes in the roads, in degrees.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void A_roundabout_is_connected_to_the_roads_that_end_around_it(float yaw)
    {
        RoadSegmentCreator[] roads = [.. Enumerable.Range(0, 4).Select(i =>
        {
            var direction = Vector3.Transform(Vector3.UnitX, Rotations.Yaw(-90 * i));
            var road = Create(RoadSegmentType.CustomStraightRoad, c => c.oneWay = i >= 2);
            var near = place + direction * (i == 1 ? 28 : 24);
            if (i == 2)
                road.SetLine([place + direction * 70, near]); // one-way, towards the roundabout
            else
                road.SetLine([near, place + direction * 70]);
            return road;
        })];
        TrafficNode[] ends =
            [.. roads.Select(road => road.createdTrafficNodes.MinBy(node => Vector3.Distance(node.Transform.Position, place))!)];
        var ring = Create(RoadSegmentType.Roundabout);
        var roundabout = ring.Get<Roundabout>()!;
        roundabout.InnerLaneWidth = 4.5f;
        ring.Transform.Rotation = Rotations.Yaw(yaw);

        roundabout.BuildFromSelectedNodes(ends);

        var paths = GetPaths(ring);
        for (var i = 0; i < 4; i++)
        {
            var entrance = ends[i].MergeNode!;
            Assert.True(ends[i].NodeIsMerged);
            AssertSame(ends[i].Transform.Position, entrance.Transform.Position);
            Assert.Equal(i != 3, paths.Any(path => path.SourceTrafficNode == entrance));
            Assert.Equal(i != 2, paths.Any(path => path.ConnectedTrafficNode == entrance));
        }
    }

    [Fact]
    public void A_roundabout_can_be_changed_by_hand_and_changed_back()
    {
        var roundabout = Create(RoadSegmentType.Roundabout).Get<Roundabout>()!;
        var gap = GetGap();
        var forward = roundabout.GetEntranceNode(1)!.Transform.Forward;

        roundabout.ChangeInnerOffset(0.01f);
        roundabout.SetEntranceRotationY(1, 20);

        Assert.Equal(20, Angles.Between(forward, roundabout.GetEntranceNode(1)!.Transform.Forward), 0.1f);
        Assert.InRange(GetGap(), gap + 1.5f, gap + 2);
        roundabout.ClearOffsets();
        AssertSame(forward, roundabout.GetEntranceNode(1)!.Transform.Forward);

        // The gap between the two nodes of the ring beside an entrance.
        float GetGap() =>
            Vector3.Distance(
                roundabout.Creator.createdTrafficNodes[4].Transform.Position,
                roundabout.Creator.createdTrafficNodes[2].Transform.Position);
    }

    /// <summary>With a bend of 180 degrees the roads face each other on one line, and have no single point where they meet.</summary>
    /// <param name="bend">Angle from one road to the other, in degrees.</param>
    [Theory]
    [InlineData(90, 180)]
    [InlineData(37, 180)]
    [InlineData(200.5f, 180)]
    [InlineData(30, 100)]
    public void A_roundabout_moves_to_where_two_roads_meet(float yaw, float bend)
    {
        TrafficNode[] ends = [.. new[] { yaw, yaw + bend }.Select(yaw =>
        {
            var direction = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(yaw));
            var road = Create(RoadSegmentType.CustomStraightRoad);
            road.SetLine([place + direction * 24, place + direction * 70]);
            return road.createdTrafficNodes[0];
        })];
        var roundabout = Create(RoadSegmentType.Roundabout).Get<Roundabout>()!;
        roundabout.CurrentCenterType = Roundabout.CenterType.Calculate;
        roundabout.Transform.Position += new Vector3(7, 0, -4);

        roundabout.BuildFromSelectedNodes(ends);

        AssertSame(place, roundabout.Transform.Position);
    }

    static void AssertSame(Vector3 expected, Vector3 actual) => Assert.Equal(0, Vector3.Distance(expected, actual), 0.01f);

    static Vector3 At(float x, float z) => place + new Vector3(x, 0, z);
    static Ray Above(float x, float z) => new(At(x, z) + Vector3.UnitY * 50, -Vector3.UnitY);

    RoadSegmentCreator Create(RoadSegmentType type, Action<RoadSegmentCreator>? set = null)
    {
        var creator =
            scene.Create(RoadSegmentTemplate.Create(config, new SharedLightStateContainer())).Get<RoadSegmentCreator>()!;
        creator.Transform.Position = place;
        set?.Invoke(creator);
        creator.Create(type);
        return creator;
    }

    static Path[] GetPaths(params RoadSegmentCreator[] creators)
    {
        List<Path> paths = [];
        foreach (var creator in creators)
            creator.IterateAllTrafficNodesPath(paths.Add);
        return [.. paths];
    }

    int CountObjects() => scene.Roots.Sum(Count);

    static int Count(SceneObject o) => 1 + o.Transform.Children.Sum(child => Count(child.Object));
}
