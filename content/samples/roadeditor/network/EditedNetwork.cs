using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// The road network that is being edited, or driven on. Each of its pieces has a number that stays when the piece is
/// made anew, so its parts can be found again by their names: "3" is a piece, "3.1" its second node, "3.1.0.2" the
/// third path on the first lane of that node. Lanes that lead out of the piece count from -1 down.
/// </summary>
sealed class EditedNetwork(RoadSegmentPlacer placer)
{
    /// <summary>Metres within which two ends become one.</summary>
    public const float MergeDistance = 2;

    /// <summary>Parking places count on from here in their piece, and those of the next line from twice as much.</summary>
    const int FirstPlace = 1000;

    readonly List<string> missing = [];

    /// <summary>An empty network to edit.</summary>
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

    /// <summary>Also for the roads of a town on which one drives.</summary>
    public static void SetUp(RoadParent roads)
    {
        roads.connectCrosswalks = true;
        roads.allowMergeNodes = true;
        roads.mergeDistance = MergeDistance;
    }

    /// <summary>Pieces from which others can be made.</summary>
    public List<PieceRecord> Templates { get; } = [];

    /// <summary>Somebody has separated the pieces, and nobody has joined them again.</summary>
    public bool IsSeparate { get; set; }

    public RoadSegmentPlacer Placer => placer;
    public RoadSegmentCreatorConfig Config => placer.roadSegmentCreatorConfig!;
    public RoadParent Roads => placer.roadNodeParent!;
    public SceneObject Root => Roads.Object;

    /// <summary>Knows the nodes of walkways that belong to no piece.</summary>
    public PedestrianNodeCreator Walkways => Roads.looseParts!.Get<PedestrianNodeCreator>()!;
    public RoadSegmentCreator[] Pieces =>
        [.. placer
            .CreatedSegments.Where(static piece => piece.Exists())
            .Select(static piece => piece.Get<RoadSegmentCreator>())
            .OfType<RoadSegmentCreator>()];

    /// <summary>All nodes and paths of the pieces, also those between two of them.</summary>
    public IEnumerable<TrafficNode> Nodes =>
        Pieces.SelectMany(static piece => piece.createdTrafficNodes).Where(static node => node.Exists());

    public IEnumerable<Path> Paths => TownPieces.PathsOf(Roads);

    /// <summary>Names that were asked for since the list was taken last, but belong to nothing.</summary>
    public string[] TakeMissing()
    {
        string[] taken = [.. missing];
        missing.Clear();
        return taken;
    }

    // ---- pieces ----

    /// <summary>A number of 0 takes the next one that is free.</summary>
    public RoadSegmentCreator Add(int number, Vector3 place, Quaternion rotation, Action<RoadSegmentCreator> setUp)
    {
        return placer.AddRoadSegmentCreator(place, creator =>
        {
            creator.Transform.Rotation = rotation;
            setUp(creator);
            GiveNumber(creator, number);
        });
    }

    /// <summary>Takes in a piece that was made without the placer.</summary>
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
        piece.Object.Name = $"{EditorPieces.NameOf(piece.roadSegmentType)} {given}";
        piece.RoadSegment!.ShortTitleName = $"{given}";
    }

    public void Remove(RoadSegmentCreator piece) => placer.DestroySegment(piece.RoadSegment!);

    public void Clear()
    {
        foreach (var piece in Pieces)
            Remove(piece);
        // A damaged record ends in the middle of a piece, which the placer doesn't know yet.
        foreach (var piece in Root.GetInChildren<RoadSegmentCreator>().ToArray())
            piece.Object.DestroyNow();
        Roads.looseParts?.Transform.ClearChilds();
        SetWalkwayWidth(TownPieces.WalkwayWidth);
        Templates.Clear();
        Config.ClearParkingConfigs();
        IsSeparate = false;
    }

    public void SetWalkwayWidth(float width)
    {
        Walkways.maxPathWidth = width;
        Walkways.SaveGlobalRoutesWidth();
    }

    public static int NumberOf(RoadSegmentCreator piece) => piece.Get<PieceNumber>()?.Value ?? 0;

    public static RoadSegmentCreator? PieceOf(SceneComponent part) => part.Object.GetInParents<RoadSegmentCreator>();

    // ---- joining them ----

    /// <summary>Joins all ends that face each other, and separates those that don't any more.</summary>
    public void Join()
    {
        Separate();
        if (!IsSeparate)
        {
            Roads.ForceConnectSegments();
            TownEnds.SeparateAskew(Roads);
            if (Config.autoGenerateCrossing)
                BuildCrossings();
        }
    }

    /// <summary>Where lanes between pieces part.</summary>
    void BuildCrossings()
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
        return line < 0 ? piece.GetNodeIndex(node) : (line + 1) * FirstPlace + piece.Parking.lineDatas[line].LineData.IndexOf(node);
    }

    static TrafficNode? NodeOf(RoadSegmentCreator piece, int number) => number < FirstPlace
        ? piece.TryToGetNode(number)
        : piece.Parking.lineDatas.ElementAtOrDefault(number / FirstPlace - 1)?.LineData.ElementAtOrDefault(number % FirstPlace);

    static int LaneOf(Path path) => path.IsExternal ? -1 - path.SourceLaneIndex : path.SourceLaneIndex;

    static int NumberOnLane(Path path) => path.SourceTrafficNode!.GetLocalLaneIndexOfPath(path, path.IsExternal);

    /// <summary>Null for what isn't there, which is remembered.</summary>
    /// <param name="loss">What is gone with it, for whoever looks at the screen.</param>
    public T? Find<T>(string name, string? loss = null) where T : SceneComponent
    {
        if (Look<T>(name) is { } found)
            return found;
        missing.Add(loss ?? name);
        return null;
    }

    /// <summary>Null for what isn't there.</summary>
    public T? Look<T>(string name) where T : SceneComponent => Find(name) as T;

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

    /// <summary>Tells pieces apart, however often they are made anew.</summary>
    sealed class PieceNumber : SceneComponent
    {
        public int Value;
    }
}
