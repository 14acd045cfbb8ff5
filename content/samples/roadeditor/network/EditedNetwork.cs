using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// The road network that is being edited, or driven on. Each piece has a number, which it keeps when it is created again. So its parts can
/// always be found by their names: "3" is a piece, "3.1" its second node, and "3.1.0.2" the third path on the first lane of that node.
/// Lanes that lead out of the piece have the numbers -1, -2 and so on.
/// </summary>
sealed class EditedNetwork(RoadSegmentPlacer placer)
{
    /// <summary>Distance in metres within which two ends are merged into one node.</summary>
    public const float MergeDistance = 2;

    /// <summary>Numbers of parking places start here. Those of a piece's second line start at twice this number, and so on.</summary>
    const int FirstPlaceNumber = 1000;

    readonly List<string> missing = [];

    /// <summary>Creates an empty network for the editor.</summary>
    public static EditedNetwork Create(Scene scene)
    {
        var root = scene.Create("Network");
        var roads = scene.Create("Roads", root).Add<RoadParent>(SetUp);
        roads.looseParts = scene.Create("Loose parts", roads.Object);
        roads.looseParts.Add<PedestrianNodeCreator>(WalkwaySettings.SetUp);
        return new(root.Add<RoadSegmentPlacer>(p =>
        {
            p.roadNodeParent = roads;
            EditorPieces.SetUp(p, isAlive: false);
        }));
    }

    /// <summary>Sets up the roads of the editor, and those of a town for driving.</summary>
    public static void SetUp(RoadParent roads)
    {
        roads.connectCrosswalks = true;
        roads.allowMergeNodes = true;
        roads.mergeDistance = MergeDistance;
    }

    /// <summary>The saved templates for new pieces.</summary>
    public List<PieceRecord> Templates { get; } = [];

    /// <summary>Whether the user has separated all pieces. They stay separate until they are joined again.</summary>
    public bool IsSeparate { get; set; }

    /// <summary>Where the user has removed a road. The ends on both sides stay apart until one is moved or joined again.</summary>
    public List<RoadGap> Gaps => Root.GetOrAdd<RoadGaps>().All;

    public RoadSegmentPlacer Placer => placer;
    public RoadSegmentCreatorConfig Config => placer.roadSegmentCreatorConfig!;
    public RoadParent Roads => placer.roadNodeParent!;
    public SceneObject Root => Roads.Object;

    /// <summary>Creates the nodes of walkways that belong to no piece.</summary>
    public PedestrianNodeCreator Walkways => Roads.looseParts!.Get<PedestrianNodeCreator>()!;
    public RoadSegmentCreator[] Pieces =>
        [.. placer
            .CreatedSegments.Where(static piece => piece.Exists())
            .Select(static piece => piece.Get<RoadSegmentCreator>())
            .OfType<RoadSegmentCreator>()];

    /// <summary>The nodes of all pieces, without their parking places.</summary>
    public IEnumerable<TrafficNode> Nodes =>
        Pieces.SelectMany(static piece => piece.createdTrafficNodes).Where(static node => node.Exists());

    public IEnumerable<Path> Paths => TownPieces.PathsOf(Roads);

    /// <summary>Returns what <see cref="Find{T}"/> and <see cref="Miss"/> have remembered since the last call.</summary>
    public string[] TakeMissing()
    {
        string[] taken = [.. missing];
        missing.Clear();
        return taken;
    }

    // ---- pieces ----

    /// <param name="number">Number of the piece, or 0 for the next free one.</param>
    public RoadSegmentCreator Add(int number, Vector3 place, Quaternion rotation, Action<RoadSegmentCreator> setUp)
    {
        return placer.AddRoadSegmentCreator(place, creator =>
        {
            creator.Transform.Rotation = rotation;
            setUp(creator);
            GiveNumber(creator, number);
        });
    }

    /// <summary>Adds a piece that was created without the placer.</summary>
    public void Adopt(RoadSegmentCreator piece, int number = 0)
    {
        piece.Transform.SetParent(Roads.Transform);
        GiveNumber(piece, number);
        placer.AddRoadSegment(piece.RoadSegment);
    }

    void GiveNumber(RoadSegmentCreator piece, int number)
    {
        var given = number > 0 ? number : Pieces.Select(NumberOf).DefaultIfEmpty().Max() + 1;
        piece.Object.Add<PieceNumber>(n => n.Value = given);
        piece.RoadSegment!.ShortTitleName = $"{given}";
        SetName(piece);
    }

    /// <summary>Has to be called again when the piece has all its ends, because the name depends on them.</summary>
    public static void SetName(RoadSegmentCreator piece) => piece.Object.Name = $"{EditorPieces.NameOf(piece)} {NumberOf(piece)}";

    public void Remove(RoadSegmentCreator piece) => placer.DestroySegment(piece.RoadSegment!);

    public void Clear() => Clear([]);

    /// <summary>Removes everything but the pieces with these numbers.</summary>
    public void Clear(HashSet<int> kept)
    {
        foreach (var piece in Pieces.Where(piece => !kept.Contains(NumberOf(piece))))
            Remove(piece);
        // A damaged record may end in the middle of a piece, which the placer doesn't know yet.
        foreach (var piece in Root.GetInChildren<RoadSegmentCreator>().Except(Pieces).ToArray())
            piece.Object.DestroyNow();
        Roads.looseParts?.Transform.ClearChilds();
        SetWalkwayWidth(TownPieces.WalkwayWidth);
        Templates.Clear();
        Config.ClearParkingConfigs();
        IsSeparate = false;
        Gaps.Clear();
    }

    /// <summary>
    /// Puts the pieces in the order of these numbers. Where several ends are near to each other, the order decides which of them are
    /// joined.
    /// </summary>
    public void Sort(List<int> numbers)
    {
        var sorted = Pieces.OrderBy(piece => numbers.IndexOf(NumberOf(piece))).ToArray();
        foreach (var piece in sorted)
            piece.Transform.SiblingIndex = int.MaxValue;
        placer.Sort([.. sorted.Select(static piece => piece.RoadSegment!)]);
    }

    public void SetWalkwayWidth(float width)
    {
        Walkways.maxPathWidth = width;
        Walkways.SaveGlobalRoutesWidth();
    }

    public static int NumberOf(RoadSegmentCreator piece) => piece.Get<PieceNumber>()?.Value ?? 0;

    public static RoadSegmentCreator? PieceOf(SceneComponent part) => part.Object.GetInParents<RoadSegmentCreator>();

    // ---- joining them ----

    /// <summary>
    /// Separates all pieces, and joins the ends that face each other now. If the user has separated the pieces, they stay separate.
    /// </summary>
    public void Join()
    {
        JoinEnds();
        if (!IsSeparate && Config.autoGenerateCrossing)
            BuildJunctions();
    }

    void JoinEnds()
    {
        Separate();
        if (IsSeparate)
            return;
        Vector3[] ends = [.. Nodes.Select(static node => node.Transform.Position)];
        Gaps.RemoveAll(gap => !gap.IsAmong(ends));
        Roads.ForceConnectSegments();
        TownEnds.SeparateAskew(Roads);
    }

    /// <summary>Runs an action that removes roads. Ends that would be joined only because these are gone stay apart.</summary>
    /// <returns>Whether there are such ends.</returns>
    public bool LeaveGap(Action remove)
    {
        RoadGap[] before = [.. FindJoints()];
        remove();
        JoinEnds();
        RoadGap[] joined = [.. FindJoints().Where(joint => !Array.Exists(before, joint.IsLike))];
        Gaps.AddRange(joined);
        TownEnds.SeparateAskew(Roads);
        return joined.Length > 0;
    }

    /// <summary>Returns the places of ends that are joined by lanes across the ground between them.</summary>
    IEnumerable<RoadGap> FindJoints() =>
        from node in Nodes
        where !node.NodeIsMerged
        let next = node.TryToGetConnectedExternalNode()
        where next.Exists()
        select RoadGap.Between(node, next);

    /// <summary>Builds junctions where lanes between pieces branch.</summary>
    void BuildJunctions()
    {
        var builder = Roads.Object.GetOrAdd<ExternalCrossingCreator>();
        builder.FindCrossings();
        if (builder.Crossings.Count == 0)
            return;
        builder.Create(placer.RoadSegmentCreatorTemplate!);
        foreach (var piece in Root.GetInChildren<RoadSegmentCreator>().Except(Pieces).ToArray())
            Adopt(piece);
    }

    public void Separate()
    {
        foreach (var node in Nodes.ToArray())
            node.Separate();
    }

    // ---- names ----

    public static string NameOf(SceneComponent part) => part switch
    {
        RoadSegmentCreator piece => $"{NumberOf(piece)}",
        TrafficNode node when PieceOf(node) is { } piece => $"{NumberOf(piece)}.{NumberOf(node, piece)}",
        Path { SourceTrafficNode: { } node } path when path.SourceLaneIndex >= 0 => $"{NameOf(node)}.{LaneOf(path)}.{NumberOnLane(path)}",
        PedestrianNode node => WalkwayNames.NameOf(node),
        _ => "",
    };

    static int NumberOf(TrafficNode node, RoadSegmentCreator piece)
    {
        var line = piece.Parking.lineDatas.FindIndex(line => line.LineData.Contains(node));
        return line < 0 ? piece.GetNodeIndex(node) : (line + 1) * FirstPlaceNumber + piece.Parking.lineDatas[line].LineData.IndexOf(node);
    }

    static TrafficNode? NodeOf(RoadSegmentCreator piece, int number) => number < FirstPlaceNumber
        ? piece.TryToGetNode(number)
        : piece.Parking.lineDatas.ElementAtOrDefault(number / FirstPlaceNumber - 1)?.LineData.ElementAtOrDefault(number % FirstPlaceNumber);

    static int LaneOf(Path path) => path.IsExternal ? -1 - path.SourceLaneIndex : path.SourceLaneIndex;

    static int NumberOnLane(Path path) => path.SourceTrafficNode!.GetLocalLaneIndexOfPath(path, path.IsExternal);

    /// <summary>Finds a part by its name. If it doesn't exist, this returns null and remembers the name.</summary>
    /// <param name="loss">What the user loses if the part is missing. It is remembered instead of the name.</param>
    public T? Find<T>(string name, string? loss = null) where T : SceneComponent
    {
        if (FindOrNull<T>(name) is { } found)
            return found;
        Miss(loss ?? name);
        return null;
    }

    /// <summary>Remembers something that the network can't have any more.</summary>
    public void Miss(string loss) => missing.Add(loss);

    /// <summary>Finds a part by its name, or returns null.</summary>
    public T? FindOrNull<T>(string name) where T : SceneComponent => Find(name) as T;

    SceneComponent? Find(string name)
    {
        if (WalkwayNames.Is(name))
            return WalkwayNames.Find(name, this);
        int[] numbers = [.. name.Split('.').Select(static text => int.TryParse(text, out var number) ? number : int.MinValue)];
        var piece = Pieces.FirstOrDefault(piece => NumberOf(piece) == numbers[0]);
        if (piece is null || numbers.Length == 1)
            return piece;
        var node = NodeOf(piece, numbers[1]);
        if (node is null || numbers.Length != 4)
            return numbers.Length == 2 ? node : null;
        var lane = numbers[2];
        return node.GetPathByLocalIndex(lane < 0 ? -1 - lane : lane, numbers[3], externalLanes: lane < 0);
    }

    /// <summary>The number of a piece. It stays the same when the piece is created again.</summary>
    sealed class PieceNumber : SceneComponent
    {
        public int Value;
    }
}
