using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Joins places beside the streets, such as doors and benches, to the walkways of a finished road network.</summary>
sealed class TownWalkways(RoadParent roads, PedestrianNodeCreator creator)
{
    /// <summary>If a place is this near to the end of a walkway, in metres, it is joined to that end instead of a new node.</summary>
    const float EndReach = 2;

    /// <summary>
    /// Metres from a walkway to the farthest door that people use. Houses at a turning circle have no walkway before them, and people would
    /// cross the asphalt.
    /// </summary>
    const float FarthestDoor = 8;

    /// <summary>
    /// Weight of a stop, compared with 1 for a node on a walkway. People come by only once, so with a lower weight, few would wait.
    /// </summary>
    public const float WeightOfStop = 1.5f;

    /// <summary>The same for a bench. It is higher, since people go on past a bench that is taken.</summary>
    const float WeightOfBench = 5;

    /// <summary>Returns an instance whose new nodes belong to a single piece of road.</summary>
    public static TownWalkways Of(RoadSegmentCreator piece) => new(
        piece.Object.GetInParents<RoadParent>()!,
        piece.CornerNodes.Object.Get<PedestrianNodeCreator>() ?? piece.CornerNodes.Object.Add<PedestrianNodeCreator>(SetUp));

    /// <summary>Nodes stay where they are put, and aren't joined automatically.</summary>
    public static void SetUp(PedestrianNodeCreator creator)
    {
        creator.autoSnapPosition = false;
        creator.autoSplitConnection = PedestrianNodeCreator.AutoSplitConnectionType.Disabled;
    }

    /// <summary>Adds a node to the walkways of a piece, without any connection. It is as broad as they are.</summary>
    public static PedestrianNode Put(Vector3 place, RoadSegmentCreator piece)
    {
        var node = PedestrianNodeUtils.InstantiateTemplate(
            piece.Object.Scene,
            PedestrianNodeUtils.NodeTemplate,
            place,
            piece.CornerNodes);
        node.MaxPathWidth = TownPieces.WalkwayWidth;
        return node;
    }

    /// <summary>PERF: looks for the town's walkways only once, as a town has hundreds of doors.</summary>
    public void JoinDoors(IEnumerable<Vector3> doors)
    {
        var walkways = Walkways().ToList();
        foreach (var door in doors)
            if (walkways.Any(walkway => Vector3.Distance(OnWalkway(walkway, door), door) < FarthestDoor))
                Join(door, PedestrianNodeType.House, walkways);
    }

    public PedestrianNode Join(Vector3 place, PedestrianNodeType type) => Join(place, type, [.. Walkways()]);

    PedestrianNode Join(Vector3 place, PedestrianNodeType type, List<(PedestrianNode, PedestrianNode)> walkways)
    {
        var turnOff = FindTurnOff(place, walkways)!;
        var node = creator.Create(place);
        node.ChangeNodeType(type);
        node.AddConnection(turnOff);
        if (type == PedestrianNodeType.House)
        {
            node.HasMovementRandomOffset = false; // with an offset, people would vanish in the wall beside the door
            AllowSpawningAtDoor(node, turnOff);
        }
        else if (type == PedestrianNodeType.Sit)
            node.PriorityWeight = WeightOfBench;
        else if (type == PedestrianNodeType.TrafficPublicStopStation)
            node.PriorityWeight = WeightOfStop;
        return node;
    }

    public void AddFootpath(IReadOnlyList<Vector3> path)
    {
        // The nodes are joined only afterwards. Otherwise the last of them could turn off to the footpath itself.
        PedestrianNode[] nodes = [.. path.Select((point, i) =>
            creator.CreatedPedestrianNodes.FirstOrDefault(known => Vector3.Distance(known.Transform.Position, point) < 0.1f)
            ?? (i == 0 || i == path.Count - 1 ? FindTurnOff(point)! : creator.Create(point)))];
        for (var i = 1; i < nodes.Length; i++)
            nodes[i].AddConnection(nodes[i - 1]);
    }

    /// <summary>
    /// Lets people spawn at a door even in view of the camera. They mustn't appear on the walkway itself, so the door's turn-off never
    /// spawns them.
    /// </summary>
    static void AllowSpawningAtDoor(PedestrianNode door, PedestrianNode turnOff)
    {
        door.CanSpawnInView = turnOff.CanSpawnInView = true;
        turnOff.ChanceToSpawn = 0;
        door.PriorityWeight = 0.3f;
    }

    /// <summary>Returns a node on the nearest walkway, at the point nearest to the place. Null if there are no walkways.</summary>
    public PedestrianNode? FindTurnOff(Vector3 place) => FindTurnOff(place, [.. Walkways()]);

    /// <param name="walkways">The known walkways. If a new node divides one of them, its two parts take its place.</param>
    PedestrianNode? FindTurnOff(Vector3 place, List<(PedestrianNode, PedestrianNode)> walkways)
    {
        if (walkways.Count == 0)
            return null;
        var (a, b) = Nearest(walkways, place);
        var point = OnWalkway((a, b), place);
        if (Vector3.Distance(point, a.Transform.Position) < EndReach)
            return a;
        if (Vector3.Distance(point, b.Transform.Position) < EndReach)
            return b;
        var turnOff = creator.Create(point);
        creator.TryToSplitConnection(a, b, turnOff);
        turnOff.MaxPathWidth = MathF.Min(a.MaxPathWidth, b.MaxPathWidth);
        walkways.RemoveAll(walkway => walkway == (a, b) || walkway == (b, a));
        walkways.AddRange([(a, turnOff), (turnOff, b)]);
        return turnOff;
    }

    public Vector3 NearestPoint(Vector3 place) => OnWalkway(Nearest(Walkways(), place), place);

    static (PedestrianNode, PedestrianNode) Nearest(IEnumerable<(PedestrianNode, PedestrianNode)> walkways, Vector3 place) =>
        walkways.MinBy(walkway => Vector3.DistanceSquared(OnWalkway(walkway, place), place));

    /// <summary>Returns all walkways to which places may be joined. Crosswalks and the walkways to doors aren't among them.</summary>
    IEnumerable<(PedestrianNode, PedestrianNode)> Walkways() =>
        from a in roads.Object.GetInChildren<PedestrianNode>()
        where a.PedestrianNodeType == PedestrianNodeType.Default
        from b in a.DefaultConnectedPedestrianNodes
        where b.PedestrianNodeType == PedestrianNodeType.Default
            && (a.ConnectedTrafficNode is null || a.ConnectedTrafficNode != b.ConnectedTrafficNode)
        select (a, b);

    static Vector3 OnWalkway((PedestrianNode A, PedestrianNode B) walkway, Vector3 place) =>
        Math3d.ProjectPointOnLineSegment(walkway.A.Transform.Position, walkway.B.Transform.Position, place);
}
