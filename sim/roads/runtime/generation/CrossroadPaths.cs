namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Decides to which lanes each lane of a junction leads. The result depends on the order of nodes and lanes, because a new path
/// depends on those that its node already has.
/// </summary>
sealed class CrossroadPaths(PathShapes shapes)
{
    // The next three angles are in degrees, between a car's direction and that to the other node.

    /// <summary>From this angle on, a path that leads straight on is a curve instead of a line.</summary>
    const float MinBezierStraightAngle = 5;

    /// <summary>From this angle on, a path is a turn.</summary>
    const float MinTurnAngle = 20;

    /// <summary>Up to this angle, cars may turn.</summary>
    const float MaxTurnAngle = 130;

    readonly record struct Connection(int FromNode, int ToNode, int FromLane, int ToLane);

    readonly HashSet<Connection> connections = [];
    readonly List<PathData> lanePaths = new(16);
    readonly List<PathData> nodePaths = new(32);
    List<TrafficNodeData> nodes = [];
    RuntimeGenerationUtils.GenerationSettings settings = new();

    public void AddTo(RuntimeSegmentCustom segment, RuntimeGenerationUtils.GenerationSettings generationSettings)
    {
        connections.Clear();
        nodes = segment.Nodes;
        settings = generationSettings;
        for (var i = 0; i < nodes.Count; i++)
        {
            nodePaths.Clear();
            if (nodes.Count == 1)
                AddUTurns(nodes[i]);
            else
                AddPathsFrom(i);
            segment.AddNodeData(nodes[i], nodePaths, registerNode: false);
        }
    }

    void AddUTurns(TrafficNodeData node)
    {
        for (var lane = 0; lane < node.GetLaneCount(external: false); lane++)
            nodePaths.Add(shapes.CreateUTurnPath(node, lane, external: false, settings.TurnWaypointCount));
    }

    /// <summary>If all other nodes lie behind a node, its cars may turn back to them.</summary>
    void AddPathsFrom(int current)
    {
        var maxTurnAngle = MaxTurnAngle;
        for (var lane = 0; lane < nodes[current].GetLaneCount(external: false); lane++)
        {
            lanePaths.Clear();
            AddPathsFrom(current, lane, maxTurnAngle);
            if (nodePaths.Count > 0 || maxTurnAngle > MaxTurnAngle)
                continue;
            maxTurnAngle = 180;
            AddPathsFrom(current, lane, maxTurnAngle);
        }
    }

    void AddPathsFrom(int current, int lane, float maxTurnAngle)
    {
        for (var next = 0; next < nodes.Count; next++)
        {
            if (next == current || nodes[next].GetLaneCount(external: true) == 0)
                continue;
            var angle = GetSignedAngleRelativeNextTrafficNode(current, next);
            if (MathF.Abs(angle) < MinTurnAngle)
            {
                if (maxTurnAngle == MaxTurnAngle)
                    TryToCreateStraightPath(current, lane, next, angle);
            }
            else if (angle < -MinTurnAngle && angle > -maxTurnAngle)
                TryToCreateLeftTurnPath(current, lane, next);
            else if (angle > MinTurnAngle && angle < maxTurnAngle)
                TryToCreateRightPath(current, lane, next);
        }
    }

    /// <summary>How far a car turns from one node to the other, in degrees; positive to the right.</summary>
    float GetSignedAngleRelativeNextTrafficNode(int current, int next)
    {
        var direction = (nodes[next].Position - nodes[current].Position).Normalized();
        var angle = Angles.Turn(-nodes[current].Forward, direction);
        var leavesBackwards = Vector3.Dot(nodes[next].Forward, direction) < 0;
        return leavesBackwards ? (angle < 0 ? -180 : 180) - angle : angle;
    }

    void TryToCreateStraightPath(int current, int lane, int next, float angle)
    {
        var isStraight = MathF.Abs(angle) < MinBezierStraightAngle;
        var laneCount = nodes[next].GetLaneCount(external: true);
        var target = lane;
        if (!isStraight && angle > 0)
        {
            target = AlignedAtKerb(current, lane, next);
            if (target < 0 || target >= laneCount)
                return;
        }
        target = Math.Clamp(target, 0, laneCount - 1);
        if (AvailableConnection(current, next, lane, target))
            Add(isStraight ? PathDirectionType.Forward : PathDirectionType.Right, current, lane, next, target);
    }

    /// <summary>If the node already has a path that leads straight on, only the innermost lane turns left.</summary>
    void TryToCreateLeftTurnPath(int current, int lane, int next)
    {
        var goesStraightOn = nodePaths.Exists(static path => path.Waypoints.Count == 2);
        if (lane != 0 && goesStraightOn)
            return;
        TryToTurn(PathDirectionType.Left, current, lane, next, target: lane);
    }

    /// <summary>Only the outermost lane turns right, and any other that leads nowhere yet.</summary>
    void TryToCreateRightPath(int current, int lane, int next)
    {
        var isOutermost = lane == nodes[current].GetLaneCount(external: false) - 1;
        if (!isOutermost && lanePaths.Count > 0)
            return;
        TryToTurn(PathDirectionType.Right, current, lane, next, AlignedAtKerb(current, lane, next));
    }

    void TryToTurn(PathDirectionType direction, int current, int lane, int next, int target)
    {
        if (target < 0 || target >= nodes[next].GetLaneCount(external: true))
            return;
        if (!AvailableConnection(current, next, lane, target) || IsConnectedToLane(next, target))
            return;
        Add(direction, current, lane, next, target);
    }

    /// <summary>The other node's lane that is as far from the kerb as this one.</summary>
    int AlignedAtKerb(int current, int lane, int next) =>
        lane - nodes[current].GetLaneCount(external: false) + nodes[next].GetLaneCount(external: true);

    bool AvailableConnection(int current, int next, int lane, int target) => connections.Add(new Connection(current, next, lane, target));

    bool IsConnectedToLane(int next, int target) =>
        nodePaths.Exists(path => path.ConnectedNodeIndex == next && path.ConnectedLaneIndex == target);

    void Add(PathDirectionType direction, int current, int lane, int next, int target)
    {
        var path = shapes.CreatePath(nodes, direction, current, next, lane, target, settings);
        lanePaths.Add(path);
        nodePaths.Add(path);
    }
}
