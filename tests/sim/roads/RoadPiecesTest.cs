/*
 * Builds one road piece at a time and checks where its lanes, lights, crosswalks and ring run.
 * Each test gets its piece from Create, which applies the test's settings before the piece is
 * built. GetPaths then collects the paths as they are at that moment, so it has to be called again
 * after a change. The checks measure against the transforms of the nodes or the middle of the
 * ring, because the piece is neither at the origin nor in line with the axes.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>Road pieces as the generator makes them for a scene.</summary>
public class RoadPiecesTest
{
    /// <summary>
    /// A light with nothing but frame 0. Being static, it is shared by all cases, and the settings
    /// below use it for pedestrians as well as for drivers.
    /// </summary>
    static readonly Template post = new("Post", o =>
    {
        var light = o.Add<TrafficLightObject>();
        light.AddFrame(0, TrafficLightConverterUtils.CreateFrame(light, 0));
    });

    /// <summary>
    /// xUnit makes a new instance of the class for each case, so objects of one case don't appear
    /// in the object count of another.
    /// </summary>
    readonly Scene scene = new Host().Load("Pieces", _ => { });
    readonly RoadSegmentCreatorConfig config = new()
    {
        LaneWidth = 3.5f,
        PedestrianLightTemplate = post,
        PedestrianCornerConnectionType = PedestrianCornerConnectionType.CurvedCorner,
        LightTemplates = { [LightTemplateType.FourWay] = post },
    };

    /// <summary>
    /// The last number is the count of paths in the whole piece. With one lane, a crossroad of four
    /// arms has 4 × 3 = 12, as each arm leads to the three others, and one of three arms has 3 × 2
    /// = 6.
    /// </summary>
    [Theory]
    [InlineData(RoadSegmentType.DefaultCrossRoad, 4, 1, 12)]
    [InlineData(RoadSegmentType.DefaultCrossRoad, 4, 2, 16)]
    [InlineData(RoadSegmentType.DefaultCrossRoad, 3, 1, 6)]
    [InlineData(RoadSegmentType.TurnRoad, 2, 2, 4)]
    [InlineData(RoadSegmentType.StraightRoad, 2, 2, 4)]
    [InlineData(RoadSegmentType.MergeCrossRoad, 4, 2, 14)]
    [InlineData(RoadSegmentType.MergeStraightRoad, 2, 2, 4)]
    [InlineData(RoadSegmentType.MergeCrossRoadToOneWayRoad, 4, 1, 7)]
    [InlineData(RoadSegmentType.OneWayStraight, 2, 2, 2)]
    [InlineData(RoadSegmentType.OneWayTurn, 2, 2, 2)]
    [InlineData(RoadSegmentType.CustomStraightRoad, 2, 2, 4)]
    [InlineData(RoadSegmentType.CustomSegment, 2, 2, 4)]
    [InlineData(RoadSegmentType.Roundabout, 4, 1, 16)]
    public void Every_lane_leads_on_and_keeps_to_the_right(RoadSegmentType type, int arms, int lanes, int expectedPaths)
    {
        var creator = Create(type, c =>
        {
            c.directionCount = arms;
            c.laneCount = lanes;
        });

        var paths = GetPaths(creator);
        Assert.Equal(expectedPaths, paths.Length);
        // The total alone would not show a lane without a way on, so each lane that leads into the
        // piece is looked up as the start of a path.
        foreach (var node in creator.createdTrafficNodes)
            for (var lane = 0; lane < node.GetLaneCount(externalLanes: false); lane++)
                Assert.Contains(paths, path => path.SourceTrafficNode == node && path.SourceLaneIndex == lane);
        foreach (var path in paths)
        {
            var source = path.SourceTrafficNode!;
            var target = path.ConnectedTrafficNode!;
            Assert.NotEqual(source, target);
            Assert.InRange(path.ConnectedLaneIndex, 0, target.LaneCount - 1);
            // A node's Forward points out of the piece. Cars enter against the Forward of the
            // source and leave along that of the target, hence the minus sign here and none in the
            // next line.
            AssertKeepsRight(source, path.StartPosition, -source.Transform.Forward);
            AssertKeepsRight(target, path.EndPosition, target.Transform.Forward);
        }

        // Building again must replace the old parts. An object left behind by each Recalculate
        // would add 100 to the count.
        var objects = CountObjects();
        for (var i = 0; i < 100; i++)
            creator.Recalculate();
        Assert.Equal(objects, CountObjects());
        Assert.Equal(expectedPaths, GetPaths(creator).Length);
    }

    /// <summary>Of two paths that cross each other, only one is kept.</summary>
    [Fact]
    public void Every_lane_keeps_a_path()
    {
        var creator = Create(RoadSegmentType.MergeCrossRoad, static c =>
        {
            c.directionCount = 3;
            c.laneCount = 3;
            c.subLaneCount = 4;
            c.Paths.customTurnDatas = [new() { LaneLeftTurnConnectionCount = 2, LaneRightTurnConnectionCount = 2 }];
            c.Paths.inverseCleanup = true;
        });
        // Checked lane by lane, since a lane that lost its last path could be hidden by others
        // that kept several.
        Assert.All(creator.createdTrafficNodes, static node => Assert.All(node.Lanes, static lane => Assert.NotEmpty(lane.paths)));
    }

    [Theory]
    [InlineData(4, 1)]
    [InlineData(4, 2)]
    [InlineData(3, 1)]
    public void A_crossroad_has_lights_that_drivers_see_and_crosswalks_beside_its_lanes(int arms, int lanes)
    {
        var creator = Create(RoadSegmentType.DefaultCrossRoad, c =>
        {
            c.directionCount = arms;
            c.laneCount = lanes;
        });

        // Three lights for each arm make 12 with four arms and 9 with three. For drivers, the loop
        // below considers only those directly under creator.TrafficLights, and takes the one
        // nearest to the node.
        Assert.Equal(3 * arms, creator.createdLights.Count);
        foreach (var node in creator.createdTrafficNodes)
        {
            TrafficLightObject light = creator.createdLights.Where(light => light.Transform.Parent == creator.TrafficLights)
                .MinBy(light => Vector3.Distance(light.Transform.Position, node.Transform.Position))!;
            // The post has to stand beyond all lanes of its side, seen by a driver who enters:
            // with two lanes of 3.5 it is at least 7 to the right of the node.
            AssertKeepsRight(node, light.Transform.Position, -node.Transform.Forward, lanes * 3.5f);
            // Light and node have the same Forward, so the light faces the drivers coming in, who
            // travel the other way.
            Assert.Equal(1, Vector3.Dot(light.Transform.Forward, node.Transform.Forward), 0.01f);
            Assert.True(
                node.TrafficLightHandler!.ContainsTrafficLight(light.GetLightFrames(node.TrafficLightHandler.RelatedLightIndex)![0]));
            // The crosswalk of an arm may not hang on the same handler as the cars of that arm, or
            // both would be given the same light.
            Assert.NotEqual(node.TrafficLightHandler, node.TrafficNodeCrosswalk!.GetLight());
        }

        // All posts are moved up and turned, and one of them also moves outwards.
        var before = PlacesOf(creator.TrafficLights);
        creator.AddLightOffset(Vector3.UnitY, LightType.Traffic);
        for (var i = 0; i < arms; i++)
        {
            // The index chooses the post that the next turn and offset apply to, so it must be set
            // before them.
            creator.Lights.selectedLightNodeIndex = i;
            creator.AddLightRotation(-90, LightType.Traffic);
            if (i == 1)
                creator.AddLightOffset(new(2, 0, 0), LightType.Traffic);
        }
        // The posts are thrown away and made again, so the offsets and turns pass the checks only
        // if the creator has kept them apart from the objects.
        creator.ClearLights();
        creator.TryToAddLights();
        // Places are paired by index, which needs the new posts to come in the same order as the
        // old ones.
        float[] moved = [.. before.Zip(PlacesOf(creator.TrafficLights), Vector3.Distance)];
        for (var i = 0; i < arms; i++)
        {
            // Post 1 went 1 up and 2 sideways, which is √(1² + 2²) = √5, about 2.24. The others
            // only went 1 up, and the turn does not move a post.
            Assert.Equal(i == 1 ? MathF.Sqrt(5) : 1, moved[i], 0.01f);
            var looks = creator.TrafficLights.Children[i].Forward;
            // A light that looked along the node's Forward looks against its Right after a turn of
            // -90 degrees, so the product is -1.
            Assert.Equal(-1, Vector3.Dot(looks, creator.createdTrafficNodes[i].Transform.Right), 0.01f);
        }

        PedestrianNode[] walkway = [.. creator.Object.GetInChildren<PedestrianNode>()];
        // Starting at any one node, pedestrians must be able to reach all others; a crosswalk
        // without a link would leave a part out of the count.
        Assert.Equal(walkway.Length, CountReachable(walkway[0]));
        // 1.75 is half the lane width of 3.5, so a node nearer to a path than that would stand in
        // its lane. The 100 is just a wide upper limit.
        foreach (var node in walkway)
            Assert.All(GetPaths(creator), path => Assert.InRange(GetDistance(path, node), 1.75f, 100));
    }

    /// <summary>Positions of the roads round the ring, as fractions of a full turn.</summary>
    [Theory]
    [InlineData(0.025f, 0.525f)]
    [InlineData(0.1f, 0.35f, 0.6f)]
    [InlineData(0f, 0.2f, 0.4f)]
    [InlineData(0f, 0.25f)]
    public void Cars_and_pedestrians_pass_a_roundabout_without_meeting(params float[] roads)
    {
        // The ring is added with its sizes before the piece is built. The roads are moved to their
        // places only afterwards, so the paths must be read after the last move.
        var creator = Create(RoadSegmentType.Roundabout, c => c.customCreator = c.Object.Add<Roundabout>(r =>
        {
            r.EntranceNodeCount = roads.Length;
            r.InnerLaneWidth = 4.5f;
            r.OuterRadius = 24;
            r.PedestrianRadiusOffset = 4;
        }));
        var roundabout = creator.Get<Roundabout>()!;
        for (var i = 0; i < roads.Length; i++)
            roundabout.UpdateEntrancePosition(i, roads[i]);

        var paths = GetPaths(creator);
        for (var i = 0; i < roads.Length; i++)
            for (var side = 0; side < 2; side++)
                // One link leads over the road, and one on round the ring.
                Assert.Equal(2, roundabout.GetEntranceNode(i)!.GetCrosswalkNode(side)!.DefaultConnectedPedestrianNodes.Count);
        foreach (var node in creator.cornerPedestrianNodes)
            Assert.All(paths, path => Assert.InRange(GetDistance(path, node), 1.75f, 100));
        // Only paths between two nodes of the ring itself are left here. Their steps must turn by
        // 0 to 90 degrees in the negative direction about the middle, which is the way the traffic
        // goes round.
        foreach (var path in paths.Where(path =>
            !roundabout.IsEntranceNode(path.SourceTrafficNode) && !roundabout.IsEntranceNode(path.ConnectedTrafficNode)))
            foreach (var (point, next) in path.WaypointPositionArray.Zip(path.WaypointPositionArray.Skip(1)))
                Assert.InRange(Angles.Turn(point - creator.Transform.Position, next - creator.Transform.Position), -90, 0);
    }

    /// <summary>
    /// Such positions are typed, or come from an old file. Cars drove against the traffic where a road had passed the ring's nodes.
    /// </summary>
    [Fact]
    public void The_ring_leads_once_round_whatever_positions_its_roads_and_nodes_are_given()
    {
        // The fixed seed gives the same changes in each run. They add up over the passes, as
        // nothing is put back in between.
        var random = new Random(1);
        var creator = Create(RoadSegmentType.Roundabout);
        var roundabout = creator.Get<Roundabout>()!;
        roundabout.MoveInnerNodes = false;
        for (var i = 0; i < 200; i++)
        {
            roundabout.CurrentGenerationType = (Roundabout.GenerationType)random.Next(2);
            roundabout.Type = (Roundabout.RoundaboutType)random.Next(2);
            // The first position is from 0 to below 1 and the added one from -1 to below 1, so
            // their sum can lie up to a full turn outside the ring's range on either side, and
            // roads can pass each other. The indices are drawn separately, so both values needn't
            // go to the same road. Next(4) relies on a new roundabout having at least four
            // entrances and four inner nodes.
            roundabout.EntranceNodes[random.Next(4)].InitialCircuralPosition = random.NextSingle();
            roundabout.EntranceNodes[random.Next(4)].AdditiveCircuralPosition = random.NextSingle() * 2 - 1;
            if (i % 10 == 0)
                roundabout.InnerNodes[random.Next(4)].AdditiveCircuralPosition = random.NextSingle() * 2 - 1;
            creator.Recalculate();
            AssertLeadsOnceRound(roundabout);
        }
    }

    /// <summary>The switches were once spread as if the roundabout had been built before.</summary>
    [Theory]
    [InlineData(4, 0)]
    [InlineData(0, 8)]
    public void A_crosswalk_is_missing_only_where_it_was_switched_off(int entrances, int ringNodes)
    {
        const int slotsOfEntrance = 3; // the second entrance has slot 3
        var creator = Create(RoadSegmentType.Roundabout, c =>
        {
            c.SetCrosswalkEnabledState(slotsOfEntrance, isEnabled: false);
            // The ring comes with only one of its two lists filled: entrances without ring nodes,
            // or the reverse. The piece must still end up with four entrances, of which only the
            // second lacks its crosswalk, as slot 3 divided by 3 slots gives index 1.
            c.customCreator = c.Object.Add<Roundabout>(r =>
            {
                r.EntranceNodes.AddRange(Enumerable.Range(0, entrances).Select(static _ => new Roundabout.EntranceNodeData()));
                r.InnerNodes.AddRange(Enumerable.Range(0, ringNodes).Select(static _ => new Roundabout.NodeData()));
            });
        });
        Assert.Equal(
            [true, false, true, true],
            Enumerable.Range(0, 4).Select(i => creator.Get<Roundabout>()!.GetEntranceNode(i)!.TrafficNodeCrosswalk!.HasConnection));
    }

    /// <summary>
    /// Adds up the angles between neighbouring waypoints as seen from the middle. Four ring paths
    /// of -90 degrees each would give the -360 that is asked for.
    /// </summary>
    static void AssertLeadsOnceRound(Roundabout roundabout)
    {
        var middle = roundabout.Transform.Position;
        // A path belongs to the ring if both its ends are one-way nodes; those of the roads have a
        // two-way node at one end.
        Path[] ring = [.. GetPaths(roundabout.Creator)
            .Where(static path => path.SourceTrafficNode!.IsOneWay && path.ConnectedTrafficNode!.IsOneWay)];
        float[] turns = [.. ring.SelectMany(static path => path.WaypointPositionArray.Zip(path.WaypointPositionArray.Skip(1)))
            .Select(step => Angles.Turn(step.First - middle, step.Second - middle))];
        // Steps are taken within a path, not from one path to the next, so a gap in the ring makes
        // the sum too small and an overlap makes it too large.
        Assert.Equal(-360, turns.Sum(), 0.1f);
        // The sum could hide a stretch driven backwards, such as -400 and +40, so no single step
        // may turn the other way.
        Assert.All(turns, static turn => Assert.InRange(turn, -90, 0));
        Assert.All(ring.SelectMany(static path => path.WaypointPositions), point =>
            Assert.Equal(roundabout.InnerRadius, Vector3.Distance(point, middle), 0.3f));
    }

    [Fact]
    public void The_ring_leads_once_round_with_the_traffic_and_each_road_has_a_crosswalk_after_any_change()
    {
        var random = new Random(1);
        var creator = Create(RoadSegmentType.Roundabout);
        var roundabout = creator.Get<Roundabout>()!;
        for (var i = 0; i < 200; i++)
        {
            // Both numbers are drawn in each pass, even if unused. The index fits the present
            // number of roads, and the branch that uses it leaves that number alone.
            var road = random.Next(roundabout.EntranceNodeCount);
            var place = random.NextSingle();
            // Pass 0, 10, 20 and so on sets 2 to 6 roads, as the upper limit of Next is left out.
            // The subtractions from 1 switch between the enum values 0 and 1. In the other passes
            // a road moves only if there is room for it.
            if (i % 10 == 0)
                roundabout.EntranceNodeCount = random.Next(2, 7);
            else if (i % 10 == 5)
                roundabout.Type = 1 - roundabout.Type;
            else if (i % 20 == 8)
                roundabout.TurnCurveType = 1 - roundabout.TurnCurveType;
            else if (roundabout.HasRoom(road, place))
                roundabout.UpdateEntrancePosition(road, place);
            creator.Recalculate();

            var middle = creator.Transform.Position;
            AssertLeadsOnceRound(roundabout);
            Assert.All(GetPaths(creator), path =>
            {
                var points = path.WaypointPositionArray;
                Assert.All(points, point => Assert.InRange(Vector3.Distance(point, middle), roundabout.InnerRadius - 0.3f, 100));
                // These are all paths, also those that join or leave the ring. They can run almost
                // straight towards or away from the middle, hence the half degree allowed
                // backwards.
                Assert.All(points.Zip(points.Skip(1)), step =>
                    Assert.InRange(Angles.Turn(step.First - middle, step.Second - middle), -90, 0.5f));
            });
            AssertHasCrosswalks(creator.createdTrafficNodes.Where(static node => !node.IsOneWay));
        }
        // The same creator now becomes a crossroad, so whatever the ring changed in its crosswalks
        // must not carry over.
        creator.Create(RoadSegmentType.DefaultCrossRoad);
        AssertHasCrosswalks(creator.createdTrafficNodes);

        static void AssertHasCrosswalks(IEnumerable<TrafficNode> nodes) =>
            Assert.All(nodes, static node => Assert.Equal(2, node.GetCrosswalkNode(0)!.DefaultConnectedPedestrianNodes.Count));
    }

    /// <summary>
    /// Measures how far the point lies to the right of the node for someone moving along travel. A
    /// point 1.75 to the right passes the default limit of 1, while one on the left gives a
    /// negative number and fails. One-way nodes are skipped, as they have no oncoming side.
    /// </summary>
    static void AssertKeepsRight(TrafficNode node, Vector3 point, Vector3 travel, float least = 1)
    {
        if (!node.IsOneWay)
            Assert.InRange(Vector3.Dot(point - node.Transform.Position, travel.RightOnGround()), least, 100);
    }

    static float GetDistance(Path path, PedestrianNode node) =>
        Vector3.Distance(PathHelper.GetAttachPoint(path, node.Transform.Position), node.Transform.Position);

    /// <summary>
    /// Searches outwards from the start, which is counted too. Add returns false for a node already
    /// reached, so the search ends even though the links form loops.
    /// </summary>
    static int CountReachable(PedestrianNode start)
    {
        HashSet<PedestrianNode> reached = [start];
        Queue<PedestrianNode> open = new([start]);
        while (open.TryDequeue(out var node))
            node.IterateConnectedNodes(next =>
            {
                if (reached.Add(next))
                    open.Enqueue(next);
            });
        return reached.Count;
    }

    /// <summary>
    /// The piece is placed away from the origin and turned by 30 degrees, so that mixing up local
    /// and world positions shows in the checks. The settings must be made before the last call,
    /// which builds the piece from them.
    /// </summary>
    RoadSegmentCreator Create(RoadSegmentType type, Action<RoadSegmentCreator>? set = null)
    {
        var o = scene.Create(RoadSegmentTemplate.Create(config, new SharedLightStateContainer()));
        o.Transform.Place(new Vector3(300, 0, 200), Rotations.Yaw(30));
        var creator = o.Get<RoadSegmentCreator>()!;
        set?.Invoke(creator);
        creator.Create(type);
        return creator;
    }

    /// <summary>
    /// Copies the paths into a new array, which does not follow later changes of the piece.
    /// </summary>
    static Path[] GetPaths(RoadSegmentCreator creator)
    {
        List<Path> paths = [];
        creator.IterateAllTrafficNodesPath(paths.Add);
        return [.. paths];
    }

    static Vector3[] PlacesOf(Transform posts) => [.. posts.Children.Select(post => post.Position)];

    int CountObjects() => scene.Roots.Sum(Count);

    /// <summary>
    /// One for the object itself plus all objects below it, so parts left behind at any depth are
    /// noticed.
    /// </summary>
    static int Count(SceneObject o) => 1 + o.Transform.Children.Sum(child => Count(child.Object));
}
