namespace Streethaul.Sim.Roads;

/// <summary>Creates the paths into a roundabout, round it and out of it.</summary>
public static class RoundaboutPaths
{
    /// <summary>Two nodes of the ring count as one if they are closer than this, in metres along the ring.</summary>
    const float SamePlace = 0.5f;

    const float Tolerance = 0.1f; // metres

    internal static void CreatePaths(this Roundabout roundabout)
    {
        List<TrafficNode> unneededNodes = [];
        foreach (var (previous, i) in roundabout.GetNeighbours())
        {
            var firstIndex = i * roundabout.CircleInnerNodeCount;
            var entrance = roundabout.GetEntranceNode(i)!;
            var before = roundabout.GetRingNode((previous + 1) * roundabout.CircleInnerNodeCount - 1)!;
            var after = roundabout.GetRingNode(firstIndex)!;
            if (roundabout.Type == Roundabout.RoundaboutType.DoubleInnerNodes)
            {
                var next = roundabout.GetRingNode(firstIndex + 1)!;
                var apart = roundabout.InnerNodes[firstIndex].InitialCircuralPosition
                    - roundabout.InnerNodes[firstIndex + 1].InitialCircuralPosition;
                if (MathF.Abs(apart) * roundabout.CircleLength < SamePlace)
                {
                    unneededNodes.Add(after);
                    after = next;
                }
                else
                    AddArc(roundabout, after, next);
            }
            if (entrance.HasRightLanes)
                AddEntry(roundabout, entrance, after);
            if (entrance.HasLeftLanes)
                AddExit(roundabout, before, entrance);
            AddArc(roundabout, before, after);
        }
        unneededNodes.ForEach(roundabout.Creator.RemoveTrafficNode);
    }

    static void AddEntry(Roundabout roundabout, TrafficNode entrance, TrafficNode ring) => Join(roundabout, entrance, ring, side: 1, path =>
    {
        path.Priority = roundabout.EntrancePathPriority;
        path.PathSpeedLimit = roundabout.EntranceSpeedLimit;
    });

    static void AddExit(Roundabout roundabout, TrafficNode ring, TrafficNode entrance) =>
        Join(roundabout, ring, entrance, side: -1, path => path.PathSpeedLimit = roundabout.InnerSpeedLimit);

    static void Join(Roundabout roundabout, TrafficNode source, TrafficNode target, int side, Action<Path> set)
    {
        for (var i = 0; i < Math.Max(source.LaneCount, target.LaneCount); i++)
        {
            var sourceLane = Math.Min(i, source.LaneCount - 1);
            var targetLane = Math.Min(i, target.LaneCount - 1);
            var path = roundabout.Creator.CreatePath(
                PathDirectionType.Right,
                source,
                target,
                roundabout.TurnCurveType,
                sourceLane,
                targetLane,
                side: side);
            Smooth(path, -source.Transform.Forward, side == 1 ? -target.Transform.Forward : target.Transform.Forward);
            FollowRing(roundabout, path, side == 1 ? source : target, side);
            set(path);
            path.ResetSpeedLimit();
            source.AddPath(path, sourceLane);
        }
    }

    /// <summary>
    /// If the ring leads almost straight to an entrance, or a path first has to turn the other way, the directions have no corner between
    /// them. Then this moves the control points, so that the path doesn't leave its lanes at an angle.
    /// </summary>
    static void Smooth(Path path, Vector3 startDirection, Vector3 endDirection)
    {
        var (start, end) = (path.StartPosition, path.EndPosition);
        if (Follows(path.Nodes[1].Position - start, startDirection) && Follows(end - path.Nodes[^2].Position, endDirection))
            return;
        var handle = Vector3.Distance(start, end) / 3;
        path.PathCurveType = PathCurveType.BezierQuad;
        path.PlaceNodes([start, start + startDirection * handle, end - endDirection * handle, end]);
        path.CreatePath();

        static bool Follows(Vector3 offset, Vector3 direction) => Vector3.Dot(offset.Normalized(), direction) > 0.99f;
    }

    /// <summary>
    /// Lets a path between an entrance and a distant node of the ring follow the ring, if a single curve would lead over the island or
    /// out of the roundabout.
    /// </summary>
    static void FollowRing(Roundabout roundabout, Path path, TrafficNode entrance, int side)
    {
        var center = roundabout.Transform.Position;
        var (outside, onRing) = side == 1 ? (path.StartPosition, path.EndPosition) : (path.EndPosition, path.StartPosition);
        var least = Vector3.Distance(onRing, center) - Tolerance;
        var most = Vector3.Distance(outside, center) + Tolerance;
        if (path.WaypointPositions.All(point => Vector3.Distance(point, center) is var distance && distance >= least && distance <= most))
            return;
        var direction = Vector3.Transform(
            (entrance.Transform.Position - center).Normalized(),
            Rotations.Yaw(-360 * roundabout.InnerBaseOffset * side));
        if (Angles.Turn(direction, onRing - center) * side >= 0)
            return; // the node is too close to be reached along the ring
        var junction = center + direction * Vector3.Distance(onRing, center);
        var handle = Vector3.Distance(outside, junction) / 3;
        var inwards = outside - entrance.Transform.Forward * handle;
        var ahead = Vector3.Cross(direction, Vector3.UnitY) * handle;
        path.PathCurveType = PathCurveType.BezierQuad;
        path.PlaceNodes(side == 1
            ? [outside, inwards, junction - ahead, .. PathCurves.GetArc(junction, onRing, center).Nodes]
            : [.. PathCurves.GetArc(onRing, junction, center).Nodes, junction + ahead, inwards, outside]);
        path.CreatePath();
    }

    static void AddArc(Roundabout roundabout, TrafficNode source, TrafficNode target)
    {
        for (var lane = 0; lane < roundabout.InnerLaneCount; lane++)
        {
            var path = roundabout.Creator.CreateArcPath(
                source,
                target,
                lane,
                lane,
                roundabout.Transform.Position,
                roundabout.InnerSpeedLimit,
                roundabout.InnerPathPriority,
                roundabout.InnerWaypointOffset);
            source.AddPath(path, lane);
        }
    }
}
