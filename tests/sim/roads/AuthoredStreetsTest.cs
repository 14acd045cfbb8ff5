/*
 * Generates road pieces from street lines, splines, given lanes or existing roads, and checks the
 * pieces, their traffic nodes and the paths between them. The tests share the settings and a
 * template, and place everything relative to town. Most end in AssertPathsLeadOn, which follows
 * the paths from piece to piece through merged nodes, counts the nodes where the network stops and
 * requires an error log without entries. GetPaths collects the paths of a piece, GetOwnPaths those
 * that start at a node, and Spline makes curves from two ends and two handles.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Splines;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>Road pieces that are generated from the lines of streets only.</summary>
public class AuthoredStreetsTest
{
    static readonly Vector3 town = new(500, 0, 300);

    /// <summary>
    /// The fixed seed and the repeatable mode keep the generated pieces the same from run to run.
    /// </summary>
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;
    readonly Template template = RoadSegmentTemplate.Create(
        new RoadSegmentCreatorConfig { TrafficNodeTemplate = TrafficNodeTemplate.Default },
        new SharedLightStateContainer());
    /// <summary>
    /// With lanes of 3.5 m and one lane each way, a lane's middle is 1.75 m from the middle of the
    /// road. The ranges around 1.75 and 3.5 in the checks follow from this value and must change
    /// with it.
    /// </summary>
    readonly RoadSceneUtils.SegmentSettings settings = new(connectCrosswalks: true) { LaneWidth = 3.5f };
    readonly RoadSceneUtils.MultiSplineSettings network = new() { Resolution = 1 };

    /// <summary>
    /// The scene is loaded here because a field initialiser cannot use another instance field such
    /// as host. The initialisers have all run by then.
    /// </summary>
    public AuthoredStreetsTest() => scene = host.Load("Streets", _ => { });

    /// <summary>Each street is an array of x and z of its points, in metres.</summary>
    [Theory]
    [InlineData("a cross without common points", 4, new[] { 4 }, new[] { 0f, -80, 0, 80 }, new[] { -80f, 0, 80, 0 })]
    [InlineData("a side street that ends nearby", 3, new[] { 3 }, new[] { 0f, -80, 0, 0, 0, 80 }, new[] { 3f, 0, 80, 0 })]
    [InlineData(
        "two side streets side by side",
        4,
        new[] { 4 },
        new[] { 0f, -80, 0, 0, 0, 6, 0, 80 },
        new[] { 0f, 0, 80, 0 },
        new[] { 0f, 6, -80, 6 })]
    [InlineData("a cross in a bend of one street", 4, new[] { 4 }, new[] { 0f, -80, 5, 0, 0, 80 }, new[] { -80f, 0, 80, 0 })]
    [InlineData("a side street that ends on the middle line", 3, new[] { 3 }, new[] { 0f, -80, 0, 80 }, new[] { 0f, 10, 80, 10 })]
    [InlineData("a street alone, round a corner", 1, new int[0], new[] { 0f, -80, 0, 0, 80, 0 })]
    [InlineData("a street alone, round a tight bend", 1, new int[0], new[] { 0f, -80, 0, 0, 3, 4, 8, 4, 60, -30 })]
    [InlineData("a street that crosses itself", 3, new[] { 4 }, new[] { -80f, 0, 60, 0, 60, 60, 0, 60, 0, -80 })]
    [InlineData("a street that ends on itself", 2, new[] { 3 }, new[] { 0f, -80, 0, 60, 60, 60, 60, 0, 3, 0 })]
    [InlineData("a street that begins and ends at the same place", 2, new[] { 2, 2 }, new[] { 0f, 0, 60, 0, 60, 60, 0, 60, 0, 2 })]
    [InlineData(
        "an 8 that begins in its middle, with a street across its lower half",
        5,
        new[] { 4, 4 },
        new[] { 0f, 0, 40, 20, 40, 60, -40, 60, -40, 20, 0, 0, 40, -20, 40, -60, -40, -60, -40, -20, 1, 1 },
        new[] { 0f, -90, 0, -30 })]
    public void Streets_meet_in_crossroads(string _, int streets, int[] arms, params float[][] lines)
    {
        // Chunk(2) turns the flat numbers into points: 0, -80, 0, 80 is a street from z = -80 to z
        // = 80 at x = 0.
        var pieces = RoadSceneUtils.CreateMultiSegment(
            scene,
            template,
            [.. lines.Select(line =>
                new RoadSceneUtils.RawPathData([.. line.Chunk(2).Select(point => town + new Vector3(point[0], 0, point[1]))]))],
            settings,
            network);

        // The result mixes streets and crossroads in one list; a piece that is not a custom
        // straight counts as a crossroad.
        RoadSegmentCreator[] crossroads = [.. pieces.Where(piece => !piece.IsCustomStraight)];
        Assert.Equal(streets, pieces.Count - crossroads.Length);
        Assert.Equal(arms, crossroads.Select(crossroad => crossroad.TrafficNodeCount));
        // Each arm needs a path to every other arm, but none back into itself: 4 arms give 4 * 3 =
        // 12 paths, 3 arms give 6.
        Assert.All(
            crossroads,
            crossroad => Assert.Equal(crossroad.TrafficNodeCount * (crossroad.TrafficNodeCount - 1), GetPaths(crossroad).Length));
        // A street has two ends and each arm of a crossroad takes up one of them. A plain cross
        // leaves 2 * 4 - 4 = 4 open ends, and the closed ring leaves 2 * 2 - 4 = 0.
        AssertPathsLeadOn(pieces, openEnds: 2 * streets - arms.Sum());
        foreach (var street in pieces.Except(crossroads))
        {
            // With one lane each way a street has two paths, one per direction. Their middles are
            // 2 * 1.75 = 3.5 m apart, and the range allows half a metre for bends.
            var there = GetPaths(street)[0];
            var back = GetPaths(street)[1];
            Assert.All(
                there.WaypointPositions,
                place => Assert.InRange(Vector3.Distance(PathHelper.GetAttachPoint(back, place), place), 3, 4));
        }
    }

    [Fact]
    public void A_bent_street_keeps_its_bend_and_is_connected_to_its_neighbour()
    {
        // The curve ends at (60, 60) heading along X, exactly where the straight one begins in the
        // same direction, so the two roads can share that end without a kink.
        var bend = Spline(new(0, 0, 0), new(0, 0, 30), new(30, 0, 60), new(60, 0, 60));
        var straight = Spline(new(60, 0, 60), new(80, 0, 60), new(100, 0, 60), new(120, 0, 60));

        var first = RoadSceneUtils.CreateStraightSegmentWithTemplate(
            template,
            bend,
            new(settings),
            nodeList: null,
            resolution: 5);
        var second = RoadSceneUtils.CreateStraightSegmentWithTemplate(
            template,
            straight,
            new(settings),
            nodeList: null,
            resolution: 5);

        // Node 0 lies at the beginning of the second road. It is merged only if the builder
        // noticed the end of the first road at the same place, so the first road has to exist
        // before.
        Assert.True(second.createdTrafficNodes[0].NodeIsMerged);
        // The distance to the curve is approximated by the nearest of 1001 samples. They lie about
        // 0.1 m apart, which changes a distance of 1.75 m by less than a millimetre, so the narrow
        // range really tests the lane offset.
        Assert.All(GetPaths(first).SelectMany(path => path.WaypointPositions), place =>
            Assert.InRange(Enumerable.Range(0, 1001).Min(i => Vector3.Distance(place, bend.GetPosition(i / 1000f))), 1.7f, 1.8f));
        // Two roads have four ends, and the joint takes up two of them.
        AssertPathsLeadOn([first, second], openEnds: 2);
    }

    /// <summary>Each street is an array of x and z of its ends and of the two handles between them, in metres.</summary>
    [Theory]
    [InlineData(
        "straight lines from knot to knot",
        0,
        4,
        new[] { 4 },
        new[] { 0f, -100, 0, -40, 0, 40, 0, 100 },
        new[] { -80f, -60, -20, -15, 20, 15, 80, 60 })]
    [InlineData("two bends", 0, 4, new[] { 4 }, new[] { 0f, -100, 40, -40, 40, 40, 0, 100 }, new[] { -80f, -60, -20, -60, 20, 15, 80, 60 })]
    [InlineData(
        "two bends on a hill",
        20,
        4,
        new[] { 4 },
        new[] { 0f, -100, 40, -40, 40, 40, 0, 100 },
        new[] { -80f, -60, -20, -60, 20, 15, 80, 60 })]
    [InlineData(
        "a narrow angle",
        0,
        4,
        new[] { 4 },
        new[] { 0f, -100, 10, -40, -10, 40, 0, 100 },
        new[] { -50f, -100, -20, -40, 20, 40, 50, 100 })]
    [InlineData(
        "a bend that is crossed twice",
        0,
        6,
        new[] { 4, 4 },
        new[] { 0f, -100, 80, -40, 80, 40, 0, 100 },
        new[] { 30f, -120, 30, -40, 30, 40, 30, 120 })]
    [InlineData(
        "a side street that ends in a bend",
        0,
        3,
        new[] { 3 },
        new[] { 0f, -100, 40, -40, 40, 40, 0, 100 },
        new[] { 33f, 0, 50, 0, 70, 20, 100, 30 })]
    [InlineData(
        "side streets side by side",
        0,
        4,
        new[] { 4 },
        new[] { 0f, -100, 40, -40, 40, 40, 0, 100 },
        new[] { 33f, 0, 50, 0, 70, 20, 100, 30 },
        new[] { 28f, 6, 0, 6, -40, 10, -60, 30 })]
    public void Streets_along_splines_meet_where_the_splines_cross(
        string name,
        float height,
        int streets,
        int[] arms,
        params float[][] lines)
    {
        // Each array holds four points in the order end, handle, handle, end. All of them get the
        // same height, so the hill is a level plane 20 m up and not a slope.
        Spline[] splines = [.. lines.Select(line => line.Chunk(2).Select(point => new Vector3(point[0], height, point[1])).ToArray())
            .Select(points => Spline(points[0], points[1], points[2], points[3]))];
        // The case is chosen by the beginning of its name, so renaming it would silently test
        // curves instead. As lines, the segments ignore their handles, and the switch has to
        // happen before the streets are generated.
        if (name.StartsWith("straight", StringComparison.Ordinal))
            foreach (var spline in splines)
                for (var i = 0; i < spline.SegmentCount; i++)
                    spline.GetSegmentAtIndex(i).SetInterpolationType(InterpolationType.LINE);

        var pieces = RoadSceneUtils.CreateMultiSegment(template, [.. splines], settings, network);

        RoadSegmentCreator[] crossroads = [.. pieces.Where(piece => !piece.IsCustomStraight)];
        Assert.Equal(arms, crossroads.Select(crossroad => crossroad.TrafficNodeCount));
        Assert.Equal(streets, pieces.Count - crossroads.Length);
        AssertPathsLeadOn(pieces, openEnds: 2 * streets - arms.Sum());
        TrafficNode[] nodes = [.. pieces.SelectMany(piece => piece.createdTrafficNodes)];
        // Only the far end of each spline is checked. A beginning may lie inside a crossroad, as
        // with the side streets, and be cut back, but the last point lies outside every crossroad
        // here and must keep its node.
        Assert.All(
            splines,
            spline => Assert.Contains(nodes, node => Vector3.Distance(node.Transform.Position, spline.GetPosition(1)) < 0.1f));
        // The crossroads must be built at the height of the splines too, not at that of the
        // ground.
        Assert.All(nodes, node => Assert.Equal(town.Y + height, node.Transform.Position.Y, 0.1f));
    }

    /// <summary>
    /// The street bends to the right. Lanes are offsets to the right of its middle line; those with negative offsets lead back, unless the
    /// street is one-way.
    /// </summary>
    [Theory]
    [InlineData(false, false, 1.75f, -1.75f)]
    [InlineData(false, true, 1.75f, -1.75f)]
    [InlineData(true, false, 1.75f, -1.75f)]
    [InlineData(true, false, 3.5f, 0f, -3.5f)]
    public void A_street_is_built_around_the_given_lanes(bool isOneWay, bool hasMorePointsThere, params float[] places)
    {
        // The first lane has to be the one with the positive offset, because the two-way cases
        // below split the array after its first element.
        RoadSceneUtils.PathData[] lanes = [.. places.Select(place =>
        {
            // Every lane bulges by 4 m in the middle, so a straight connection between its ends
            // would miss the middle point by far more than the 0.4 m allowed.
            List<Vector3> line = [town + new Vector3(place, 0, -40), town + new Vector3(place + 4, 0, 0), town + new Vector3(place, 0, 40)];
            // The point is added halfway along the first stretch, so the shape stays the same, but
            // the two directions now have 4 and 3 points.
            if (hasMorePointsThere && place > 0)
                line.Insert(1, (line[0] + line[1]) / 2);
            // The points must be in driving order: a lane that leads back starts at z = 40.
            if (!isOneWay && place < 0)
                line.Reverse();
            return new RoadSceneUtils.PathData { Waypoints = line };
        })];
        // ToList copies the points before the street is built, so the checks compare with what was
        // given even if the builder works on the lists themselves.
        List<Vector3>[] given = [.. lanes.Select(lane => lane.Waypoints.ToList())];
        // The count is per direction: 2 or 3 lanes one way, or a single lane each way.
        var road = new RoadSceneUtils.StraightSegmentSettings(settings) { IsOneWay = isOneWay, LaneCount = isOneWay ? lanes.Length : 1 };
        var street = RoadSceneUtils.InstantiateTemplate(scene, template, town);

        // Each end gets the lanes that start there. On a one-way street all of them start at z =
        // -40 and the other end gets none.
        RoadSceneUtils.CreateStraightSegment(street, [End(-40, isOneWay ? lanes : lanes[..1]), End(40, isOneWay ? [] : lanes[1..])], road);

        var built = GetPaths(street);
        Assert.Equal(given.Length, built.Length);
        // Comparing start with start and end with end also catches a path that was built in the
        // wrong direction. The inner points are compared with the nearest place on the path, so
        // its number of waypoints may differ.
        Assert.All(
            given,
            lane => Assert.Contains(
                built,
                path => Vector3.Distance(path.StartPosition, lane[0]) < 0.4f && Vector3.Distance(path.EndPosition, lane[^1]) < 0.4f
                    && lane.TrueForAll(point => Vector3.Distance(PathHelper.GetAttachPoint(path, point), point) < 0.4f)));
        Assert.Equal([], host.LogLines.Errors);

        // Looking along (0, 0, z) turns both nodes away from the middle of the street: the one at
        // -40 faces -Z and the one at 40 faces +Z. Each gets its own settings object, made from
        // those of the road.
        RoadSceneUtils.NodeSettings End(float z, RoadSceneUtils.PathData[] paths) =>
            new(
                town + new Vector3(0, 0, z),
                Rotations.Look(new Vector3(0, 0, z)),
                new RoadSceneUtils.StraightSegmentSettings(road),
                [.. paths]);
    }

    [Fact]
    public void Each_arm_of_a_junction_with_automatic_paths_has_its_own_crosswalk()
    {
        // The arms stand 15 m from the middle at 0, 90 and 180 degrees. Their offsets of 1, 2 and
        // 6 give widths of 2, 3 and 7, so a value taken from the wrong arm shows up.
        List<RoadSceneUtils.NodeSettings> arms = [.. new[] { 1f, 2, 6 }.Select((offset, i) => new RoadSceneUtils.NodeSettings
        {
            Position = town + Vector3.Transform(new(0, 0, 15), Rotations.Yaw(90 * i)),
            Rotation = Rotations.Yaw(90 * i),
            Settings = new RoadSceneUtils.BaseSettings { CrosswalkOffset = new(offset, 0, offset), CrosswalkWidth = 1 + offset },
        })];
        var junction = RoadSceneUtils.InstantiateTemplate(scene, template, town);
        // Without settings for the whole segment, the sizes can only come from the arms.
        RoadSceneUtils.CreateIntersection(junction, arms, segmentSettings: null);
        // The created nodes are in the order of the arms, so the values can be compared one by
        // one.
        Assert.Equal(
            [1, 2, 6],
            junction.createdTrafficNodes.Select(node => MathF.Round(node.TrafficNodeCrosswalk!.CrossWalkOffset.X)));
        Assert.Equal([2, 3, 7], junction.createdTrafficNodes.Select(node => MathF.Round(node.TrafficNodeCrosswalk!.GetSize().Width)));
    }

    /// <summary>A road without walkways along it used to have crosswalks of the usual size.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_crosswalks_of_a_road_have_the_size_from_its_settings(bool hasWalkways)
    {
        // Width and height differ from each other, so swapping them would fail as well.
        var street = RoadSceneUtils.CreateStraightSegment(
            RoadSceneUtils.InstantiateTemplate(scene, template, town),
            [town, town + new Vector3(0, 0, 80)],
            new(settings)
            {
                AddPedestrianAlongLine = hasWalkways,
                CrosswalkShapeType = NodeShapeType.Rectangle,
                CrosswalkWidth = 3,
                CrosswalkHeight = 4,
            },
            nodeList: null);
        Assert.All(street.createdTrafficNodes, node => Assert.Equal((3, 4), node.TrafficNodeCrosswalk!.GetSize()));
    }

    [Fact]
    public void Roads_are_joined_at_their_nearest_ends()
    {
        // The roads point north, east, south and west, each from 50 / 4 = 12.5 m to 50 m from the
        // middle.
        Vector3[] ends = [new(0, 0, 50), new(50, 0, 0), new(0, 0, -50), new(-50, 0, 0)];
        List<RoadSegmentCreator> roads = [.. ends.Select((end, i) =>
        {
            List<Vector3> line = [town + end / 4, town + end];
            // Every second road is laid from outside to inside, so its inner end is its last node.
            // A crossroad that simply took the first node of each road would fail.
            if (i % 2 == 1)
                line.Reverse();
            return RoadSceneUtils.CreateStraightSegment(
                RoadSceneUtils.InstantiateTemplate(scene, template, town),
                line,
                new(settings),
                nodeList: null);
        })];

        var crossroad = RoadSceneUtils.CreateIntersection(template, roads, settings, "Middle");

        Assert.Equal("Middle", crossroad.Object.Name);
        // An arm at 12.5 m sits on the inner end of its road; one joined at the outer end would be
        // at 50 m.
        Assert.All(crossroad.createdTrafficNodes, node => Assert.Equal(12.5f, Vector3.Distance(node.Transform.Position, town), 0.01f));
        // Opposite arms share a light index, so they can have green together, and the crossing
        // road has the other one.
        Assert.Equal([0, 1, 0, 1], crossroad.createdTrafficNodes.Select(node => node.TrafficLightHandler!.RelatedLightIndex));
        // Four roads have eight ends, and the crossroad takes up the four inner ones.
        AssertPathsLeadOn([.. roads, crossroad], openEnds: 4);
    }

    [Fact]
    public void Roads_of_another_tool_are_recognised_by_their_names()
    {
        // The three speed limits differ, so each expected value below shows which of them was
        // used.
        var config = new RSGeneratorConfig
        {
            ignoreNodeRoads = ["highway"],
            splineSpeedLimit = 50,
            straightSpeedLimit = 40,
            turnSpeedLimit = 20,
            pedestrianPathWidthType = RSGeneratorConfig.WidthType.Custom,
            pedestrianPathWidth = 3,
            crossingLightType = RSGeneratorConfig.LightType.Custom,
            sharedLightStateContainer = new SharedLightStateContainer(),
        };
        // The key is found inside "A1 Highway" although the case differs, and its values replace
        // the general ones for that road.
        config.customDatas.Add(new()
        {
            RoadKeyName = "highway",
            SpeedLimit = 90,
            ForceOneway = true,
            CustomLaneCount = true,
            LaneCount = 3
        });
        RoadSegmentCreator lane = Lay("Mill Lane"), highway = Lay("A1 Highway");

        // "Mill Lane" matches no key, so it keeps one lane each way and the general limit for
        // splines.
        Assert.Equal([50, 50], GetPaths(lane).Select(path => path.PathSpeedLimit));
        Assert.Equal([90, 90, 90], GetPaths(highway).Select(path => path.PathSpeedLimit));
        // One-way means that all three paths follow the line as it was laid, towards growing z.
        Assert.All(GetPaths(highway), path => Assert.True(path.EndPosition.Z > path.StartPosition.Z));
        // Pedestrian nodes without a traffic node are those along the road. This check comes first
        // because Assert.All also passes on an empty collection.
        Assert.Contains(lane.Object.GetInChildren<PedestrianNode>(), node => node.ConnectedTrafficNode is null);
        Assert.All(
            lane.Object.GetInChildren<PedestrianNode>().Where(node => node.ConnectedTrafficNode is null),
            node => Assert.Equal(3, node.MaxPathWidth));
        // The road is named in ignoreNodeRoads, so it gets no pedestrian nodes at all, not even at
        // its ends.
        Assert.Empty(highway.Object.GetInChildren<PedestrianNode>());

        var crossing = RoadSceneUtils.InstantiateTemplate(scene, template, town, RoadSegmentType.DefaultCrossRoad);
        // The settings are applied before Create here, so the crossing and its paths are built
        // with them.
        config.ApplySettings(crossing, RSGenType.Crossing, "Mill Cross");
        crossing.Create();
        Assert.Same(config.sharedLightStateContainer, crossing.trafficLightCrossroad!.SharedStateContainer);
        // Nodes on opposite arms face along the same line, so the dot product of their directions
        // is near 1 or -1 and the path leads straight on at 40. Between neighbouring arms it is
        // near 0, which makes the path a turn at 20.
        Assert.All(
            GetPaths(crossing),
            path => Assert.Equal(
                MathF.Abs(Vector3.Dot(path.SourceTrafficNode!.Transform.Forward, path.ConnectedTrafficNode!.Transform.Forward)) > 0.5f
                    ? 40
                    : 20,
                path.PathSpeedLimit));

        RoadSegmentCreator Lay(string name)
        {
            var road = RoadSceneUtils.InstantiateTemplate(scene, template, town);
            // The order matters: the lane count and direction must be known before the road is
            // created, the line needs a created road, and the last step works on the paths that
            // Recalculate has built.
            config.ApplyPreCreationSplineSettings(road, name);
            road.Create(RoadSegmentType.CustomStraightRoad);
            road.SetLine([town, town + new Vector3(0, 0, 50), town + new Vector3(0, 0, 100)]);
            config.ApplySettings(road, RSGenType.SplineRoad, name);
            road.Recalculate();
            config.ApplyPostCreationSplineSettings(road);
            return road;
        }
    }

    [Fact]
    public void A_piece_finds_the_road_from_which_it_was_made()
    {
        var source = scene.Create("Mill Lane");
        var piece = scene.Create("piece").Add<RSSceneBinding>();
        piece.SetBinding(source, hash: 7);
        // The direct reference is cleared, so the road has to be found again from what SetBinding
        // stored.
        piece.SelectedSceneObject = null;
        // The dictionary has no entry for the hash 7, and a search by name is not allowed, so
        // nothing can be found.
        Assert.False(piece.RestoreSceneObject(new Dictionary<int, IRoadObject>(), allowByName: false));
        Assert.True(piece.RestoreSceneObject(new Dictionary<int, IRoadObject>(), allowByName: true));
        Assert.Same(source, piece.SelectedSceneObject);

        // Find collects the objects in the scene that carry a component of the named type; here
        // that is only the piece.
        var kind = scene.Create("kind").Add<RSTemplateBinding>(binding => binding.ScriptBindingType = nameof(RSSceneBinding));
        kind.Find();
        Assert.Equal([piece.Object], kind.BindTemplates);

        kind.ScriptBindingType = "";
        kind.Find();
        // The second search must leave the list as it was, neither emptied nor with the piece
        // twice.
        Assert.Equal([piece.Object], kind.BindTemplates);
    }

    /// <summary>Cars from the south choose between two roads that have no junction yet.</summary>
    [Fact]
    public void A_crossroad_takes_over_the_paths_of_a_fork()
    {
        scene.Create("Roads").Add<RoadParent>();
        // Each road starts 20 m from the middle and leads outwards, so the node that is returned
        // is the inner one, where the crossroad has to attach.
        TrafficNode south = Road(new(0, 0, -20), new(0, 0, -80)),
            north = Road(new(0, 0, 20), new(0, 0, 80)),
            east = Road(new(20, 0, 0), new(80, 0, 0));
        // South leads to both other roads and both lead back to it, but north and east are not
        // connected. The crossroad must keep exactly these four connections and not add the
        // missing pair.
        Connect(south, north);
        Connect(south, east);
        Connect(north, south);
        Connect(east, south);
        var creator = scene.Create("Crossings").Add<ExternalCrossingCreator>();

        creator.Create(template);

        Assert.Equal(4, creator.NewPaths.Count);
        foreach (var road in (TrafficNode[])[south, north, east])
        {
            Assert.True(road.NodeIsMerged);
            // The old paths between the roads must be gone, or cars would have two ways across the
            // same place.
            Assert.Empty(road.ExternalLanes);
            // The merge node is the arm of the new crossroad at this road. Two paths start at the
            // southern arm and one at each of the others, which makes the four.
            Assert.Equal(road == south ? 2 : 1, GetOwnPaths(road.MergeNode!).Count());
        }
        // Here the merge goes the other way, from the arm where a new path ends to the node of the
        // road, where another path must start at the same point.
        Assert.All(
            creator.NewPaths,
            path => Assert.Contains(
                GetOwnPaths(path.ConnectedTrafficNode!.MergeNode!),
                next => Vector3.Distance(next.StartPosition, path.EndPosition) < 0.01f));

        TrafficNode Road(Vector3 start, Vector3 end) =>
            RoadSceneUtils.CreateStraightSegment(RoadSceneUtils.InstantiateTemplate(scene, template, town),
                [town + start, town + end], new(settings), nodeList: null).createdTrafficNodes[0];

        void Connect(TrafficNode from, TrafficNode to) =>
            PathHelper.CreateConnectedStraightPath(
                scene.Create(PathHelper.GetPathTemplate()).Get<Path>()!,
                from,
                to,
                sourceLaneIndex: 0,
                connectedLaneIndex: 0);
    }

    /// <summary>All paths keep right, and each one leads on to another, except at the open ends.</summary>
    void AssertPathsLeadOn(List<RoadSegmentCreator> pieces, int openEnds)
    {
        // Several paths can end at the same node, as on a street with more lanes in one direction,
        // so a set counts each open end once.
        HashSet<TrafficNode> open = [];
        foreach (var path in pieces.SelectMany(GetPaths))
        {
            var line = path.WaypointPositions;
            // The direction of travel comes from the first two waypoints here and the last two
            // below, so a path needs at least two. The range lies around 1.75 m, and a path on the
            // left would give a negative value.
            Assert.InRange(OffsetToRight(path.SourceTrafficNode!, line[0], line[1] - line[0]), 1.2f, 1.9f);
            Assert.InRange(OffsetToRight(path.ConnectedTrafficNode!, line[^1], line[^1] - line[^2]), 1.2f, 1.9f);
            var end = path.ConnectedTrafficNode!;
            // At a merged end, one of the paths that start at the partner node must begin within
            // 0.2 m, or a car would have to jump.
            if (end.NodeIsMerged)
                Assert.Contains(GetOwnPaths(end.MergeNode!), next => Vector3.Distance(next.StartPosition, line[^1]) < 0.2f);
            else
                open.Add(end);
        }
        Assert.Equal(openEnds, open.Count);
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>
    /// The dot product with the unit vector to the right leaves out any distance along the road, so
    /// a path that starts a little before or after the node still gives its offset to the side.
    /// </summary>
    static float OffsetToRight(TrafficNode node, Vector3 place, Vector3 travel) =>
        Vector3.Dot(place - node.Transform.Position, travel.Normalized().RightOnGround());

    /// <summary>
    /// Paths in ExternalLanes are not included, only those in the node's own lanes.
    /// </summary>
    static IEnumerable<Path> GetOwnPaths(TrafficNode node) => node.Lanes.SelectMany(lane => lane.paths);

    static Path[] GetPaths(RoadSegmentCreator piece)
    {
        List<Path> paths = [];
        piece.IterateAllTrafficNodesPath(paths.Add);
        return [.. paths];
    }

    /// <summary>A single curve from the first point to the last.</summary>
    Spline Spline(Vector3 start, Vector3 startHandle, Vector3 endHandle, Vector3 end)
    {
        var spline = scene.Create("Spline").Add<Spline>();
        // A knot takes its handle towards the next knot first and the one towards the previous
        // knot second. The outer handle, which the curve does not use, mirrors the inner one: 2 *
        // start - startHandle turns a start of (0, -100) with a handle at (40, -40) into (-40,
        // -160).
        spline.AddSegment(new Segment(spline, town + start, town + startHandle, town + 2 * start - startHandle, Space.World));
        // At the last knot the given handle is the one towards the previous knot, so the order of
        // the two is reversed.
        spline.AddSegment(new Segment(spline, town + end, town + 2 * end - endHandle, town + endHandle, Space.World));
        return spline;
    }
}
