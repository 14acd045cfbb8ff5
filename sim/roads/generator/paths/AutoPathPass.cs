namespace Streethaul.Sim.Roads;

/// <summary>Creates the paths of all lanes of a piece. Which paths are allowed depends on those that exist already.</summary>
sealed class AutoPathPass(RoadSegmentCreator creator, bool templateGeneration)
{
    readonly record struct Connection(TrafficNode Source, int SourceLane, TrafficNode Target, int TargetLane);

    readonly HashSet<Connection> addedConnections = [];

    /// <summary>The current node's paths so far, without U-turns.</summary>
    readonly List<Path> pathsOfNode = [];

    /// <summary>The current lane's paths so far, without U-turns.</summary>
    readonly List<Path> pathsOfLane = [];

    public RoadSegmentCreator Creator => creator;
    public List<TrafficNode> Nodes => creator.createdTrafficNodes;

    /// <summary>Whether lanes are connected only with the targets that the type of the piece defines, not with every other node.</summary>
    public bool ByTemplate => templateGeneration;
    public bool LaneIsEmpty => pathsOfLane.Count == 0;
    public bool NodeHasStraightPath => pathsOfNode.Exists(path => path.PathRoadType == PathRoadType.StraightRoad);

    public void CreateLanes(TrafficNode node)
    {
        pathsOfNode.Clear();
        List<LaneArray> lanes = [];
        for (var lane = 0; lane < node.LaneCount; lane++)
        {
            pathsOfLane.Clear();
            if (ByTemplate)
                JoinLane(node, lane, target: null);
            else
                foreach (var target in Nodes)
                    if (target != node && !creator.IsIgnored(node, target))
                        JoinLane(node, lane, target);
            List<Path> paths = [.. pathsOfLane];
            if (UTurns.TryToCreateUTurn(this, node, lane) is { } uTurn)
                paths.Add(uTurn);
            lanes.Add(new LaneArray { paths = paths });
        }
        node.Lanes = lanes;
    }

    void JoinLane(TrafficNode node, int lane, TrafficNode? target)
    {
        Keep(StraightPaths.TryToCreateStraightPath(this, node, lane, target));
        Keep(LeftTurns.TryToCreateLeftTurnPath(this, node, lane, target));
        Keep(RightTurns.TryToCreateRightPath(this, node, lane, target));

        void Keep(List<Path> paths)
        {
            pathsOfLane.AddRange(paths);
            pathsOfNode.AddRange(paths);
        }
    }

    /// <summary>The node that comes this many steps later in the list, which is sorted clockwise round the piece.</summary>
    public TrafficNode GetNext(TrafficNode node, int step) => Nodes[(Nodes.IndexOf(node) + step) % Nodes.Count];

    /// <summary>Stores that a path connects the two lanes. Returns false if another path already does.</summary>
    public bool AvailableConnection(TrafficNode source, int sourceLane, TrafficNode target, int targetLane) =>
        addedConnections.Add(new Connection(source, sourceLane, target, targetLane));

    /// <summary>True if another path of the current node ends there.</summary>
    public bool IsConnectedToLane(TrafficNode target, int targetLane) =>
        pathsOfNode.Exists(path => path.ConnectedTrafficNode == target && path.ConnectedLaneIndex == targetLane);

    public bool IsSubLane(TrafficNode node) => creator.IsSubLane(node.TempCreatorLocalIndex);

    public Path CreatePath(
        PathDirectionType direction,
        string name,
        TrafficNode source,
        TrafficNode target,
        int sourceLane,
        int targetLane,
        bool arc = false)
    {
        var path = creator.CreatePath(direction, source, target, sourceLane, targetLane, arc);
        path.Object.Name = $"{name}_{sourceLane}";
        return path;
    }
}
