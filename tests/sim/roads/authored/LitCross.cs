/*
 * Builds a crossroad of scene objects around the origin for tests to drive on. The constructor
 * makes four edge nodes, gives them lights, lays twelve paths between them, and lets AddStreet add
 * a street with a loop, a crosswalk and a pavement to each. Nodes are baked last, when all paths
 * and links exist. Lanes keep to one rule: traffic from a street reaches a node at its right side
 * point and goes back to the street from its left one.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>An authored crossroad with lights. Each of its four streets ends in a loop, and has pavements on both sides.</summary>
sealed class LitCross
{
    const float Edge = 10, End = 120, LoopWidth = 12, Pavement = 1.5f; // metres
    /// <summary>
    /// The index arithmetic relies on this clockwise order: i + 1 is the next street and i + 2 the
    /// opposite one.
    /// </summary>
    static readonly Vector3[] directions = [Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX];

    /// <summary>
    /// Both cycles last 40 s, so they stay in step. The first is green from 0 to 15 and yellow to
    /// 18; the second is green from 20 to 35 and yellow to 38. In between both are red for 2 s,
    /// from 18 to 20 and from 38 to 40.
    /// </summary>
    public static readonly SharedLightStateContainer Cycles = new()
    {
        stateArray =
        [
            new() { States = [new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 22)] },
            new() { States = [new(LightState.Red, 20), new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)] },
        ],
    };

    readonly SceneObject root;

    public TrafficLightCrossroad Crossroad { get; }

    /// <summary>The crossroad's nodes in the order north, east, south, west.</summary>
    public TrafficNode[] Edges { get; }

    public LitCross(SceneObject root)
    {
        this.root = root;
        Crossroad = AddSegment("cross");
        Edges = [.. directions.Select(direction => AddNode(Crossroad, direction * Edge, direction))];
        AddLights(Crossroad);
        AddTurns(Edges);

        var walkways = Edges.Select(AddStreet).ToArray();
        // Joins the pavements round the corners: the right end of the north crosswalk meets the
        // left end of the east one, and so on back to north.
        for (var i = 0; i < 4; i++)
            walkways[i].Right.AddConnection(walkways[(i + 1) % 4].Left);
        foreach (var node in root.GetInChildren<TrafficNode>())
            node.Bake();
        foreach (var node in root.GetInChildren<PedestrianNode>())
            node.Bake();
    }

    TrafficLightCrossroad AddSegment(string name) =>
        root.Scene.Create(name, root).Add<TrafficLightCrossroad>(crossroad => crossroad.HasLights = false);

    static TrafficNode AddNode(TrafficLightCrossroad crossroad, Vector3 position, Vector3 forward)
    {
        var node = crossroad.Object.Scene.Create("node", crossroad.Object).Add<TrafficNode>();
        node.TrafficLightCrossroad = crossroad;
        node.Transform.Place(position, Rotations.Look(forward));
        crossroad.AddNode(node);
        return node;
    }

    static void AddLights(TrafficLightCrossroad crossroad)
    {
        crossroad.HasLights = true;
        crossroad.SharedStateContainer = Cycles;
        crossroad.TrafficLightHandlerTemplate = CrossroadLights.HandlerTemplate;
        crossroad.SetSettings(Cycles, syncHandlers: true);
        // Opposite streets share a cycle: north and south take the first, east and west the
        // second.
        for (var i = 0; i < 4; i++)
            crossroad.AddLight(crossroad.TrafficNodes[i], i % 2);
    }

    void AddTurns(TrafficNode[] nodes)
    {
        var paths = new List<Path>();
        for (var i = 0; i < 4; i++)
            for (var turn = 1; turn < 4; turn++)
            {
                TrafficNode from = nodes[i], to = nodes[(i + turn) % 4];
                Vector3 start = from.GetRightSidePoint(0), end = to.GetLeftSidePoint(0);
                // The point straight ahead of the start and level with the end. From the north
                // edge, a start at (a, 0, 10) and an end at (10, 0, b) give a dot product of 10 -
                // b and the corner (a, 0, b).
                var corner = start - from.Transform.Forward * Vector3.Dot(start - end, from.Transform.Forward);
                var path = AddPath(from, to, external: false, turn == 2 ? [start, end] : [start, corner, end]);
                path.PathRoadType = turn == 2 ? PathRoadType.StraightRoad : PathRoadType.TurnRoad;
                path.Priority = turn == 2 ? 0 : -1;
                paths.Add(path);
            }
        // Runs after all paths have their waypoints. Each pair is met in both orders, so both
        // paths get a point with an index into their own waypoints. A negative index means that
        // they do not meet.
        foreach (var path in paths)
            foreach (var other in paths)
                if (path != other
                    && PathHelper.GetPathIntersection(
                        path.WaypointPositionArray,
                        other.WaypointPositionArray,
                        out var index,
                        out _,
                        0.4f) is var point
                    && index >= 0)
                    path.AddIntersectPoint(new Path.IntersectPointInfo
                    {
                        IntersectedPath = other,
                        IntersectPoint = point,
                        LocalNodeIndex = index
                    });
    }

    /// <summary>Adds the street from an edge of the crossroad to a loop and back. Returns the ends of its crosswalk.</summary>
    (PedestrianNode Left, PedestrianNode Right) AddStreet(TrafficNode edge)
    {
        Vector3 out_ = edge.Transform.Forward, right = edge.Transform.Right;
        var loop = AddNode(AddSegment("loop"), out_ * End, -out_);
        // The width spreads the side points apart, so it is set before the lanes and Round use
        // them.
        loop.DividerWidth = LoopWidth;
        loop.HasCrosswalk = false;
        AddStreet(edge, loop);
        AddStreet(loop, edge);
        Vector3 arrive = loop.GetRightSidePoint(0), leave = loop.GetLeftSidePoint(0);
        // A half circle of nine points, 22.5 degrees apart: 0 degrees is arrive, 90 is the far end
        // of the loop and 180 is leave.
        AddPath(loop, loop, external: false, [.. Enumerable.Range(0, 9).Select(i => Round(i * MathF.PI / 8))]);

        var crosswalk = edge.Object.Add<TrafficNodeCrosswalk>(c => c.CrossWalkOffset = new Vector3(Pavement, 0, 0));
        edge.TrafficNodeCrosswalk = crosswalk;
        crosswalk.pedestrianNode1 = AddPedestrianNode(edge.Transform.Position, edge);
        crosswalk.pedestrianNode2 = AddPedestrianNode(edge.Transform.Position, edge);
        crosswalk.SetCrosswalkPosition(edge);
        edge.TrafficLightCrossroad!.InitializeTrafficNodeCrosswalk(edge);
        crosswalk.pedestrianNode1.AddConnection(crosswalk.pedestrianNode2);
        // The pavement runs out on the left, passes behind the loop at 135 m and comes back on the
        // right. With the crosswalk it closes a ring, so pedestrians meet no dead end.
        var last = crosswalk.pedestrianNode1;
        foreach (var (along, side) in new[] { (40, -6f), (80, -8f), (End + 15, -12f), (End + 15, 12f), (80, 8f), (40, 6f) })
        {
            var next = AddPedestrianNode(out_ * along + right * side);
            next.AddConnection(last);
            last = next;
        }
        last.AddConnection(crosswalk.pedestrianNode2);
        return (crosswalk.pedestrianNode1, crosswalk.pedestrianNode2);

        Vector3 Round(float angle)
        {
            Vector3 middle = (arrive + leave) / 2, radius = (arrive - leave) / 2;
            return middle + radius * MathF.Cos(angle) + out_ * radius.Length() * MathF.Sin(angle);
        }
    }

    /// <summary>Cars can spawn anywhere along this street.</summary>
    static void AddStreet(TrafficNode from, TrafficNode to)
    {
        var path = AddPath(from, to, external: true, from.GetLeftSidePoint(0), to.GetRightSidePoint(0));
        // AddPath has already made waypoints with a count of 2, so they are made anew after the
        // change. The first and last lie at the nodes and get no spawning.
        path.WayPointsCountPerCurve = 6;
        path.CreatePath(createNewWaypoints: true);
        foreach (var waypoint in path.WayPoints.Skip(1).SkipLast(1))
            waypoint.SpawnNode = true;
    }

    PedestrianNode AddPedestrianNode(Vector3 position, TrafficNode? crossing = null)
    {
        var node = PedestrianNodeUtils.InstantiateTemplate(
            root.Scene,
            PedestrianNodeUtils.NodeTemplate,
            position,
            root.Transform);
        node.ConnectedTrafficNode = crossing;
        return node;
    }

    static Path AddPath(TrafficNode from, TrafficNode to, bool external, params Vector3[] nodes)
    {
        var path = from.Object.Scene.Create(PathHelper.GetPathTemplate(), from.Object).Get<Path>()!;
        path.SourceTrafficNode = from;
        path.ConnectedTrafficNode = to;
        path.ConnectedLaneIndex = 0;
        path.PathSpeedLimit = external ? 50 : 25;
        // Three points are the start, corner and end of a turn, and only they make a curve. The
        // nine points of a loop are joined by straight lines.
        path.PathCurveType = nodes.Length == 3 ? PathCurveType.BezierCube : PathCurveType.StraightLine;
        path.WayPointsCountPerCurve = nodes.Length == 3 ? 6 : 2;
        foreach (var node in nodes)
            path.AddNode(node);
        from.AddPath(path, 0, reparent: false, isExternalLane: external);
        path.CreatePath(createNewWaypoints: true);
        path.BakePathLength();
        return path;
    }
}
