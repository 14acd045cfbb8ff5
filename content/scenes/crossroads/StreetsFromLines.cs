/*
 * Builds the parts of the crossroads town that are given as lines in metres relative to the town,
 * which At turns into scene positions. It shows three ways to a junction: splines joined by
 * CreateIntersection, crossing lines handed over together to CreateMultiSegment, and single roads
 * linked by paths that ExternalCrossingCreator turns into a junction. The results hang under the
 * town's roads or its root, and each way ends by removing the traffic lights. CrossroadsScene
 * calls all three before it finishes the town.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Splines;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Adds streets of which only the lines are given. Their lanes, walkways and junctions are generated.</summary>
sealed class StreetsFromLines(Town town)
{
    /// <summary>
    /// Lane width and crosswalk offset are those of TownPieces, so that generated streets fit the
    /// town's other pieces.
    /// </summary>
    static readonly RoadSceneUtils.SegmentSettings junction = new(connectCrosswalks: true)
    {
        LaneWidth = TownPieces.LaneWidth,
        CrosswalkOffset = TownPieces.CrosswalkOffset,
    };

    static readonly RoadSceneUtils.StraightSegmentSettings street = new(junction)
    {
        AddCrosswalk = false,
        GenerateInnerTrafficSpawnNodes = true,
        SpeedLimit = 40,
    };

    readonly Scene scene = town.Root.Scene;

    /// <summary>Adds three roads along splines, and a junction where they meet.</summary>
    public void AddMeetingRoads()
    {
        // Each course ends 16 metres from the junction's middle at (290, 160), on its north, west
        // and south side. Move the middle and these last points together.
        List<Spline> splines =
        [
            AddSpline(new(145, 220), new(230, 222), new(282, 205), new(290, 176)),
            AddSpline(new(220, 140), new(220, 147), new(236, 158), new(274, 160)),
            AddSpline(new(300, 82), new(296, 112), new(290, 144)),
        ];
        foreach (var spline in splines)
            Attach(RoadSceneUtils.CreateStraightSegmentWithTemplate(TownPieces.Template, spline, street, nodeList: null, resolution: 2.5f));
        var meeting = RoadSceneUtils.InstantiateTemplate(scene, TownPieces.Template, town.At(290, 160));
        // The roads must exist by now, as the junction is made from their splines. Its lights can
        // be removed only afterwards.
        Attach(RoadSceneUtils.CreateIntersection(meeting, splines, nodeSettings: null, junction));
        RemoveLights(meeting);
    }

    /// <summary>Adds crooked streets, with a junction wherever they cross or meet.</summary>
    public void AddOldQuarter()
    {
        // Streets that meet repeat the same point: (300, 40), for example, is in three of the
        // lines. Change such a point in each line that has it.
        Vector2[][] lines =
        [
            [new(220, 80), new(220, 40), new(212, -4), new(216, -50)],
            [new(160, -10), new(212, -4), new(270, 2), new(298, 14), new(300, 40)],
            [new(216, -50), new(255, -50), new(272, -30), new(270, 2)],
            [new(220, 40), new(262, 46), new(300, 40)],
            [new(300, 40), new(300, 68)],
        ];
        var pieces = RoadSceneUtils.CreateMultiSegment(
            scene,
            TownPieces.Template,
            [.. lines.Select(line => new RoadSceneUtils.RawPathData([.. line.Select(At)], street))],
            junction,
            new() { Resolution = 1 },
            town.Roads.Transform);
        foreach (var piece in pieces)
            RemoveLights(piece);
    }

    /// <summary>Adds three roads that end near each other, and paths between them. These paths are then turned into a junction.</summary>
    public void AddJunctionOfPaths()
    {
        // Each line starts at the junction, 14 metres from (110, -10), because AddRoad returns the
        // node at the first point.
        var west = AddRoad(new(96, -10), new(12, -10), new(0, 2), new(0, 26));
        var north = AddRoad(new(110, 4), new(110, 26));
        var east = AddRoad(new(124, -10), new(148, -10));
        // Links each road with both others, which makes six paths, one for each direction.
        foreach (var from in (TrafficNode[])[west, north, east])
            foreach (var to in (TrafficNode[])[west, north, east])
                if (from != to)
                    Connect(from, to);
        scene.Create("Crossings", town.Root).Add<ExternalCrossingCreator>().Create(TownPieces.Template);
        // The junction is reached through the merge node of one of its roads, so this has to
        // follow Create.
        RemoveLights(west.MergeNode!.Object.GetInParents<RoadSegmentCreator>()!);
    }

    /// <summary>Adds a road, and returns the node at its first end.</summary>
    TrafficNode AddRoad(params Vector2[] line)
    {
        var road = RoadSceneUtils.InstantiateTemplate(scene, TownPieces.Template, At(line[0]));
        Attach(RoadSceneUtils.CreateStraightSegment(road, [.. line.Select(At)], street, nodeList: null));
        return road.createdTrafficNodes[0];
    }

    /// <summary>
    /// Starts with a straight path and bends it into a curve if the target isn't nearly straight
    /// ahead.
    /// </summary>
    void Connect(TrafficNode from, TrafficNode to)
    {
        var path = scene.Create(PathHelper.GetPathTemplate()).Get<Path>()!;
        PathHelper.CreateConnectedStraightPath(path, from, to, sourceLaneIndex: 0, connectedLaneIndex: 0);
        var ahead = from.Transform.Forward;
        var offset = path.EndPosition - path.StartPosition;
        // The cosine 0.95 is about 18 degrees. Paths within that angle stay straight.
        if (Vector3.Dot(ahead, offset.Normalized()) > 0.95f)
            return;
        // The corner is the point on the line straight ahead that is level with the end. If the
        // end is 14 metres ahead and 14 to the side, the corner is 14 metres ahead, so the car
        // leaves in its own direction.
        var corner = path.StartPosition + ahead * Vector3.Dot(offset, ahead);
        // Kept before node 1, the end of the straight path, becomes the corner. The end is then
        // added again as the third node.
        var end = path.EndPosition;
        path.Nodes[1].Position = corner;
        path.AddNode(end);
        path.PathCurveType = PathCurveType.BezierCube;
        path.WayPointsCountPerCurve = 10;
        path.PathRoadType = PathRoadType.TurnRoad;
        path.PathSpeedLimit = 25;
        path.Priority = -1;
        // Comes last, so that the waypoints are made from the new nodes and settings.
        path.CreatePath(createNewWaypoints: true);
    }

    /// <summary>Removes the traffic lights of a junction, so that cars from the right have right of way.</summary>
    static void RemoveLights(RoadSegmentCreator piece)
    {
        piece.ClearLights();
        piece.trafficLightCrossroad!.HasLights = false;
    }

    void Attach(RoadSegmentCreator piece) => piece.Transform.SetParent(town.Roads.Transform);

    Spline AddSpline(params Vector2[] course)
    {
        var spline = scene.Create("Course", town.Root).Add<Spline>();
        for (var i = 0; i < course.Length; i++)
        {
            // A sixth of the way from the previous to the next point gives a smooth curve through
            // all points. For (220, 147) between (220, 140) and (236, 158), that is (16, 18) / 6,
            // about (2.7, 3). The first and last points stand in for their missing neighbour.
            // Subtracting At(Vector2.Zero) turns the position into a mere offset.
            var handle = At((course[Math.Min(i + 1, course.Length - 1)] - course[Math.Max(i - 1, 0)]) / 6) - At(Vector2.Zero);
            // The two handles lie opposite each other, so the road has no kink at the point.
            spline.AddSegment(new Segment(spline, At(course[i]), At(course[i]) + handle, At(course[i]) - handle, Space.World));
        }
        return spline;
    }

    Vector3 At(Vector2 point) => town.At(point.X, point.Y);
}
