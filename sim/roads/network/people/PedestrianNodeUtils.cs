using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Roads;

/// <summary>Creates pedestrian nodes along a line, and finds those at the pointer.</summary>
public static class PedestrianNodeUtils
{
    /// <summary>
    /// A line whose ends are close together counts as a loop if it has at least this many points. With fewer points, it gets no nodes.
    /// </summary>
    const int LoopPointCount = 11;

    /// <summary>Radius round the pointer in which nodes are found, in metres.</summary>
    public const float OVERLAP_RADIUS = 0.6f;

    /// <summary>A node, with the capsule by which other nodes find it.</summary>
    public static readonly Template NodeTemplate = new("PedestrianNode", o =>
    {
        o.Layer = Layers.PedestrianNode;
        o.Add<CapsuleCollider>();
        o.Add<PedestrianNode>();
        o.Add<PedestrianNodeAuthoring>();
    });

    /// <summary>Creates nodes at evenly spaced points along a line.</summary>
    public static List<PedestrianNode> CreateLine(
        Scene scene,
        Template template,
        List<Vector3> points,
        float offset,
        float lateralOffset = 0,
        bool skipEdges = false,
        bool autoConnect = true) =>
        CreateLineWithPoints(scene, template, CreateLinePoints(points, offset, lateralOffset, skipEdges), autoConnect);

    public static List<PedestrianNode> CreateLineWithPoints(
        Scene scene,
        Template template,
        List<Vector3> resultPoints,
        bool autoConnect = true)
    {
        List<PedestrianNode> nodes = [];
        foreach (var point in resultPoints)
        {
            var node = InstantiateTemplate(scene, template, point);
            if (autoConnect && nodes.Count > 0)
                node.AddConnection(nodes[^1]);
            nodes.Add(node);
        }
        return nodes;
    }

    public static PedestrianNode InstantiateTemplate(Scene scene, Template template, Vector3 position, Transform? parent = null)
    {
        var o = scene.Create(template, parent?.Object);
        o.Transform.Position = position;
        return o.Get<PedestrianNode>()!;
    }

    public static List<Vector3> CreateLinePoints(List<Vector3> points, float offset, float lateralOffset = 0, bool skipEdges = false)
    {
        List<Vector3> resultPoints = [];
        CreateLinePointsNonAlloc(points, offset, resultPoints, [], lateralOffset, skipEdges);
        return resultPoints;
    }

    /// <summary>
    /// Fills the result with evenly spaced points, at most <paramref name="offset"/> metres apart. A positive lateral offset moves them to
    /// the right of the line's direction. If edges are skipped, there are no points at the line's ends.
    /// </summary>
    public static void CreateLinePointsNonAlloc(List<Vector3>? points, float offset, List<Vector3> resultPoints, List<Vector3> tempPoints,
        float lateralOffset, bool skipEdges)
    {
        tempPoints.Clear();
        resultPoints.Clear();
        if (points is null || points.Count < 2 || offset <= 0)
            return;
        var line = points;
        if (lateralOffset != 0)
        {
            MoveSideways(points, lateralOffset, tempPoints);
            line = tempPoints;
        }
        var length = RoadUtils.GetLineLength(line);
        var endsAreClose = Vector3.Distance(line[0], line[^1]) < offset;
        if (endsAreClose && (line.Count < LoopPointCount || length < offset))
            return;
        var count = MathF.Ceiling(length / offset);
        if (count < 2)
            return;
        var step = length / count;
        if (!skipEdges)
            resultPoints.Add(line[0]);
        AddInnerPoints(line, step, resultPoints, skipEdges);
        if (!skipEdges && Vector3.Distance(resultPoints[^1], line[^1]) > step / 2)
            resultPoints.Add(line[^1]);
    }

    static void MoveSideways(List<Vector3> points, float lateralOffset, List<Vector3> result)
    {
        for (var i = 0; i < points.Count; i++)
            result.Add(points[i] + RoadUtils.GetTangent(points, i, inverse: false).RightOnGround() * lateralOffset);
    }

    static void AddInnerPoints(List<Vector3> line, float step, List<Vector3> resultPoints, bool skipEdges)
    {
        float carried = 0;
        for (var i = 0; i + 1 < line.Count; i++)
        {
            var direction = (line[i + 1] - line[i]).Normalized();
            var offset = step - carried;
            carried += Vector3.Distance(line[i], line[i + 1]);
            for (; carried > step; carried -= step, offset += step)
            {
                var point = line[i] + direction * offset;
                var isLast = i == line.Count - 2 && carried - step < step;
                if (skipEdges && isLast && Vector3.Distance(point, line[^1]) < step / 2)
                    return;
                resultPoints.Add(point);
            }
        }
    }

    // ---- nodes at the pointer ----

    /// <summary>
    /// Finds nodes of walkways, and of roads if included, where the pointer's ray meets the ground. If there are none, finds the first one
    /// along the ray, which belongs to a raised road.
    /// </summary>
    /// <param name="hitPoint">Zero if the pointer is in the sky.</param>
    public static List<Collider> GetColliders(
        Host host,
        Ray pointer,
        out Vector3 hitPoint,
        bool includeTrafficNode,
        float radius = OVERLAP_RADIUS)
    {
        List<Collider> found = [];
        var physics = PhysicsWorld.Of(host);
        physics.Sync();
        var layers = Layers.Mask(Layers.PedestrianNode) | (includeTrafficNode ? Layers.Mask(Layers.TrafficNode) : 0);
        var ground = FindGround(physics, pointer);
        hitPoint = ground ?? Vector3.Zero;
        if (ground is not null)
            physics.FindInBall(hitPoint, radius, found, layers);
        var distance = ground is null ? SnapUtils.Unlimited : Vector3.Distance(pointer.Origin, hitPoint);
        if (found.Count == 0 && physics.CastBall(pointer.Origin, radius, pointer.Direction, distance, out var raised, layers))
            found.Add(raised.Collider);
        return found;
    }

    static Vector3? FindGround(PhysicsWorld physics, Ray pointer)
    {
        if (physics.Raycast(pointer.Origin, pointer.Direction, SnapUtils.Unlimited, out var hit, Layers.Mask(Layers.Ground)))
            return hit.Point;
        return pointer.Direction.Y < 0 ? pointer.At(-pointer.Origin.Y / pointer.Direction.Y) : null;
    }

    /// <summary>
    /// Finds the nearest other walkway node below the pointer. If there is only a traffic node and that is allowed, the source node is
    /// assigned to it, unless it belongs to a crosswalk already.
    /// </summary>
    public static PedestrianNode? TryToFindConnectedObjects(
        PedestrianNode sourcePedestrianNode,
        Ray pointer,
        bool allowConnectTrafficNode,
        float radius = OVERLAP_RADIUS)
    {
        var hits = GetColliders(sourcePedestrianNode.Host, pointer, out var position, allowConnectTrafficNode, radius);
        var nearest = hits.Select(hit => hit.Get<PedestrianNode>())
            .OfType<PedestrianNode>()
            .Where(node => node != sourcePedestrianNode)
            .MinBy(node => Vector3.DistanceSquared(node.Transform.Position, position));
        var isCrosswalk = sourcePedestrianNode.Object.GetInParents<TrafficNode>() is not null;
        var road = hits.Select(hit => hit.Get<TrafficNode>()).FirstOrDefault(node => node is not null);
        if (nearest is null && !isCrosswalk && road is not null)
            sourcePedestrianNode.ConnectedTrafficNode = road;
        return nearest;
    }
}
