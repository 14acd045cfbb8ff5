/*
 * Lays out a grid of junctions joined by streets in a traffic world. The constructor makes the
 * lights first, then the nodes and turns of the junctions, then the streets between facing nodes,
 * and last the links from path to path, because a later stage reads what an earlier one stored.
 * The exits and entries carry the nodes from the junctions to the streets, and tests take the list
 * of streets to place their cars.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Tests.Sim;

/// <summary>
/// Square blocks with streets around them, which have one lane in each direction. Cars keep to the right and can't turn round. At
/// junctions with lights, north and south are green together, and then east and west.
/// </summary>
sealed class TestTown
{
    /// <summary>
    /// Metres from the middle of a street to the middle of a lane, so opposite lanes lie 3.5 m
    /// apart.
    /// </summary>
    const float LaneOffset = 1.75f;

    /// <summary>Metres. Wide enough for two cars from opposite directions to turn left without touching.</summary>
    const float JunctionReach = 9;
    /// <summary>
    /// Metres per second, from km/h: 50 / 3.6 is about 13.9. A test of accelerating cars expects a
    /// limit between 13 and 14 on streets, so it depends on this value.
    /// </summary>
    const float StreetSpeed = 50 / 3.6f, JunctionSpeed = 40 / 3.6f, TurnSpeed = 20 / 3.6f;
    /// <summary>
    /// Six points make five segments, at t = 0, 0.2, 0.4, 0.6, 0.8 and 1.
    /// </summary>
    const int TurnPoints = 6;

    /// <summary>
    /// The order matters. Adding 2 modulo 4 gives the opposite direction, and the index modulo 2
    /// gives the axis, which selects the light: 0 and 2 share one, 1 and 3 the other.
    /// </summary>
    static readonly Vector3[] directions = [Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX];

    readonly TrafficWorld traffic;
    /// <summary>
    /// One light per axis, shared by the junctions of the town. Both keep their default value if
    /// the town is unlit.
    /// </summary>
    readonly Entity[] lights = new Entity[2];

    /// <summary>
    /// Nodes by junction and direction: where a lane leaves the junction in that direction, and where the lane from that direction reaches
    /// it.
    /// </summary>
    readonly Dictionary<(int X, int Z, int Direction), Entity> exits = [], entries = [];

    /// <summary>The paths between junctions.</summary>
    public List<int> Streets { get; } = [];

    /// <summary>
    /// A street is as long as the block less the reach of both junctions: 80 - 2 * 9 = 62 m by
    /// default.
    /// </summary>
    public TestTown(TrafficWorld traffic, int columns = 3, int rows = 3, float block = 80, bool lit = true)
    {
        this.traffic = traffic;
        if (lit)
        {
            // Both cycles must last 40 s, or they would drift apart. This one is green from 0 to
            // 15 and yellow until 18. The other turns green at 20 and ends its yellow at 38, which
            // leaves 2 s after each yellow before the cross traffic gets green.
            lights[0] = AddLight((LightState.Green, 15), (LightState.Yellow, 3), (LightState.Red, 21), (LightState.RedYellow, 1));
            lights[1] = AddLight(
                (LightState.Red, 19),
                (LightState.RedYellow, 1),
                (LightState.Green, 15),
                (LightState.Yellow, 3),
                (LightState.Red, 2));
        }
        // The town lies away from the world's origin, because a position of zero means "none" in many answers.
        var corner = new Vector3(100, 0, 100);
        // The whole grid of nodes has to exist before the first street, since a street ends at a
        // node of the neighbouring junction.
        for (var x = 0; x < columns; x++)
            for (var z = 0; z < rows; z++)
                AddJunction(x, z, corner + new Vector3(x, 0, z) * block, columns, rows);
        // An exit exists only where there is a neighbour, so the lookup of the entry can't fail.
        // The lane that leaves (0, 0) in direction 0 arrives at (0, 1) from direction 2.
        foreach (var (x, z, direction) in exits.Keys)
        {
            var forward = directions[direction];
            Streets.Add(AddPath(
                exits[(x, z, direction)],
                entries[(x + (int)forward.X, z + (int)forward.Z, (direction + 2) % 4)],
                StreetSpeed,
                isTurn: false));
        }
        // Links come last because they are read from the connections at the nodes, which are
        // complete only once turns and streets are both there.
        foreach (var street in Streets)
            ConnectToNext(street);
    }

    void AddJunction(int x, int z, Vector3 centre, int columns, int rows)
    {
        // Keeps the directions that have a neighbour within the grid. In a town of 3 by 3, a
        // corner has two arms, the middle of an edge three and the centre four. The "is var"
        // patterns only name the coordinates and always match.
        int[] arms = [.. Enumerable.Range(0, 4).Where(d => x + (int)directions[d].X is var nx && z + (int)directions[d].Z is var nz
            && nx >= 0 && nx < columns && nz >= 0 && nz < rows)];
        foreach (var arm in arms)
        {
            var outwards = directions[arm];
            // Seen by a driver, a lane lies to the right in both directions. For arm 0 the exit is
            // at (1.75, 0, 9) from the centre and the entry at (-1.75, 0, 9).
            exits[(x, z, arm)] = AddNode(centre + outwards * JunctionReach + Right(outwards) * LaneOffset, outwards, Entity.Null);
            // The entry faces the centre. Corners of the town have two arms and no cross traffic,
            // so they get no light even in a lit town.
            entries[(x, z, arm)] = AddNode(
                centre + outwards * JunctionReach - Right(outwards) * LaneOffset,
                -outwards,
                arms.Length > 2 ? lights[arm % 2] : Entity.Null);
        }
        // Turns are collected with the arm they start from, because that decides below how two of
        // them relate. Leaving out equal arms is what keeps cars from turning round. Four arms
        // give 12 turns.
        var turns = new List<(int Arm, int Path)>();
        foreach (var from in arms)
            foreach (var to in arms)
                if (from != to)
                    turns.Add((
                        from,
                        AddPath(entries[(x, z, from)], exits[(x, z, to)], to == (from + 2) % 4 ? JunctionSpeed : TurnSpeed, isTurn: true)));
        foreach (var (arm, path) in turns)
            foreach (var (otherArm, other) in turns)
            {
                // Cross enters the intersection for both paths, so a pair may pass only once. The
                // strict order of arms sees to that.
                if (arm < otherArm)
                    Cross(path, other);
                // Paths from the same entry are neighbours, not crossings. Here the pair comes up
                // in both orders, and each order adds one side.
                if (arm == otherArm && path != other)
                    traffic.Graph.AddNeighbourPath(path, other);
            }
    }

    /// <summary>
    /// The duration of the cycle is derived from its steps, so that changing a step can't leave the
    /// two at odds.
    /// </summary>
    Entity AddLight(params (LightState State, float Duration)[] cycle)
    {
        var steps = new DynamicBuffer<LightHandlerStateElement>();
        foreach (var (state, duration) in cycle)
            steps.Add(new LightHandlerStateElement { LightState = state, Duration = duration });
        var light = traffic.Entities.Create(ComponentType.Of<LightHandlerInitTag>(), ComponentType.Of<LightHandlerStateUpdateTag>());
        traffic.Entities.Add(light, new LightHandlerComponent { CycleDuration = cycle.Sum(step => step.Duration) });
        traffic.Entities.Add(light, steps);
        return light;
    }

    Entity AddNode(Vector3 position, Vector3 direction, Entity light) => AddNode(traffic, position, direction, light);

    /// <summary>
    /// The angle is measured from +Z towards +X, so (1, 0, 0) gives 90 degrees. Only the horizontal
    /// part of the direction counts.
    /// </summary>
    public static Entity AddNode(TrafficWorld traffic, Vector3 position, Vector3 direction, Entity light)
    {
        var transform = LocalTransform.At(position, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(direction.X, direction.Z)));
        var node = traffic.Entities.Create();
        traffic.Entities.Add(node, transform);
        traffic.Entities.Add(node, new LocalToWorld { Value = transform.ToMatrix() });
        traffic.Entities.Add(node, new TrafficNodeComponent { LightEntity = light });
        traffic.Entities.Add(
            node,
            new TrafficNodeSettingsComponent
            {
                Weight = 1,
                ChanceToSpawn = 1,
                IsAvailableForSpawn = true,
                IsAvailableForSpawnTarget = true
            });
        traffic.Entities.Add(node, new TrafficNodeCapacityComponent { Capacity = -1 });
        traffic.Entities.Add(node, new TrafficNodeAvailableComponent { IsAvailable = true });
        // Starts empty but must be present, since paths that leave this node are added to the
        // buffer later.
        traffic.Entities.Add(node, new DynamicBuffer<PathConnectionElement>());
        return node;
    }

    /// <summary>
    /// Registers a path in the three places where it is looked up: the graph, the connections of
    /// its first node, and the table of nodes by path. Both nodes need their transform beforehand,
    /// because the line is derived from it.
    /// </summary>
    int AddPath(Entity from, Entity to, float speed, bool isTurn)
    {
        var graph = traffic.Graph;
        var line = LineBetween(traffic.Entities.Read<LocalTransform>(from), traffic.Entities.Read<LocalTransform>(to));
        var path = graph.GetEmptyPaths(1)[0];
        // The way straight across a junction has two points, so it gets priority 0 and counts as a
        // straight road. Only bent paths get -1. The option for crossroads depends on isTurn
        // instead, and covers both.
        graph.AddPath(new PathData
        {
            PathIndex = path,
            PathLength = line.Zip(line.Skip(1), Vector3.Distance).Sum(),
            ConnectedPathIndex = -1,
            Priority = line.Length > 2 ? -1 : 0,
            Options = isTurn ? PathOptions.EnterOfCrossroad : PathOptions.None,
            PathRoadType = line.Length > 2 ? PathRoadType.TurnRoad : PathRoadType.StraightRoad,
            TrafficGroup = TrafficGroupType.Default,
        });
        graph.AddRouteNodes(path, [.. line.Select(point => new RouteNodeData
            { Position = point, SpeedLimit = speed, ForwardNodeDirection = true, TrafficGroup = TrafficGroupType.Default })]);
        traffic.Entities.Buffer<PathConnectionElement>(from).Add(new PathConnectionElement
        { GlobalPathIndex = path, ConnectedHash = -1, ConnectedSubHash = -1, ConnectedNodeEntity = to, ConnectedSubNodeEntity = to });
        traffic.NodesOfPaths.AddPath(path, from, to);
        return path;
    }

    /// <summary>A straight line, or one that bends at the point where both directions meet.</summary>
    static Vector3[] LineBetween(LocalTransform from, LocalTransform to)
    {
        // Projects the target onto the line ahead of the start. A right turn from (1.75, 0, -9)
        // heading +Z to (9, 0, -1.75) has its corner at (1.75, 0, -1.75).
        var corner = from.Position + from.Forward * Vector3.Dot(to.Position - from.Position, from.Forward);
        if (Vector3.Distance(corner, to.Position) < 0.1f)
            return [from.Position, to.Position];
        // A quadratic Bézier curve with the corner as its control point, so the turn starts and
        // ends in the directions of its nodes.
        return [.. Enumerable.Range(0, TurnPoints).Select(i => i / (TurnPoints - 1f))
            .Select(t => Vector3.Lerp(Vector3.Lerp(from.Position, corner, t), Vector3.Lerp(corner, to.Position, t), t))];
    }

    /// <summary>
    /// The turns are found at the node where the street ends, and the next street at the node where
    /// a turn ends. A link from turn to street that already exists isn't entered again.
    /// </summary>
    void ConnectToNext(int street)
    {
        foreach (var turn in traffic.Entities.Read<DynamicBuffer<PathConnectionElement>>(
            traffic.NodesOfPaths.TryToGetConnectedNode(street)))
        {
            Connect(street, turn.GlobalPathIndex);
            foreach (var next in traffic.Entities.Read<DynamicBuffer<PathConnectionElement>>(turn.ConnectedNodeEntity))
                if (!traffic.Graph.HasRelatedPath(turn.GlobalPathIndex, next.GlobalPathIndex, PathGraphSystem.RelationType.Connected))
                    Connect(turn.GlobalPathIndex, next.GlobalPathIndex);
        }
    }

    /// <summary>
    /// Enters the link at both ends, so the graph can be followed forwards and backwards.
    /// </summary>
    void Connect(int path, int next)
    {
        traffic.Graph.AddConnectedPath(path, next);
        traffic.Graph.AddConnectedByPath(next, path);
    }

    /// <summary>As on real roads, paths that end at the same point also count as paths that cross.</summary>
    void Cross(int path, int other)
    {
        const float reach = 0.4f;
        var place = PathHelper.GetPathIntersection(Points(path), Points(other), out var waypoint, out var otherWaypoint, reach);
        // Without a common point neither path gets an entry.
        if (waypoint == -1)
            return;
        // Both entries have the same position, but each holds the waypoint on its own path. The
        // index has to fit a byte, which six points do easily.
        traffic.Graph.AddIntersection(
            path,
            new IntersectPathInfo { IntersectedPathIndex = other, IntersectPosition = place, LocalNodeIndex = (byte)waypoint });
        traffic.Graph.AddIntersection(
            other,
            new IntersectPathInfo { IntersectedPathIndex = path, IntersectPosition = place, LocalNodeIndex = (byte)otherWaypoint });
        traffic.Graph.SortIntersection(path);
        traffic.Graph.SortIntersection(other);
    }

    /// <summary>
    /// Copies the positions into a list, as the search for intersections needs only those.
    /// </summary>
    List<Vector3> Points(int path)
    {
        var points = new List<Vector3>();
        foreach (ref readonly var node in traffic.Graph.GetRouteNodes(path))
            points.Add(node.Position);
        return points;
    }

    /// <summary>
    /// A quarter turn in the ground plane: +Z becomes +X, and +X becomes -Z.
    /// </summary>
    static Vector3 Right(Vector3 forward) => new(forward.Z, 0, -forward.X);
}
