using Streethaul.Splines;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Creates roads from all drawn streets, with a junction wherever they meet. Building again replaces these
/// pieces. Locked pieces stay, and the new ones beside them are connected with their ends.
/// </summary>
public sealed class DrawnStreetGenerator : RSGeneratorBase
{
    /// <summary>A piece that has moved no farther than this counts as the same one, in metres.</summary>
    const int SamePlace = 5;

    /// <summary>How much of a street is bent when its end is moved, in metres.</summary>
    const float Pull = 30;

    /// <summary>For junctions, and for all streets whose names define no other values.</summary>
    public RoadSceneUtils.SegmentSettings settings = new(connectCrosswalks: true);
    public RoadSceneUtils.MultiSplineSettings network = new();

    public override Type RoadType => typeof(DrawnStreet);

    public IEnumerable<DrawnStreet> Streets => sourceRoadParent?.Object.GetInChildren<DrawnStreet>() ?? [];

    /// <summary>The bindings of all pieces that were created from drawn streets.</summary>
    public IEnumerable<RSSceneBinding> Bindings => roadParent?.Object.GetInChildren<RSSceneBinding>() ?? [];

    /// <summary>Returns the new pieces. They don't belong to the placer yet.</summary>
    public List<RoadSegmentCreator> Build(RoadSegmentPlacer placer)
    {
        generatedSegments.Clear();
        lockedSegments.Clear();
        foreach (var binding in Bindings.ToArray())
        {
            if (binding.lockAutoRecreation)
                lockedSegments.Add(binding);
            else
                placer.DestroySegment(binding.RoadSegmentCreator!.RoadSegment!);
        }
        DrawnStreet[] streets = [.. Streets.Where(street => street.IsAvailable)];
        var pieces = CreatePieces(streets);
        foreach (var stub in pieces.Where(IsStub).ToArray())
            Remove(stub, pieces);
        foreach (var locked in lockedSegments)
            KeepLocked(locked, pieces);
        foreach (var street in streets)
            street.Object.GetOrAdd<SplineCacheData>().Segments.Clear();
        foreach (var piece in pieces)
        {
            if (piece.generateSpawnNodes)
                piece.GeneratePathInnerSpawnNodes(config.minNodeOffsetDistance);
            Bind(piece, streets);
        }
        return pieces;
    }

    /// <summary>Removes all drawn streets. Their roads stay, as if they had been built by hand.</summary>
    public void DestroySources()
    {
        foreach (var binding in Bindings.ToArray())
            binding.DestroyNow();
        foreach (var street in Streets.ToArray())
            street.Object.DestroyNow();
    }

    List<RoadSegmentCreator> CreatePieces(DrawnStreet[] streets)
    {
        ApplyConfig();
        Dictionary<Spline, RoadSceneUtils.StraightSegmentSettings> ofSplines = [];
        foreach (var street in streets)
            ofSplines[street.Fit()] = GetSettings(street);
        return RoadSceneUtils.CreateMultiSegment(
            ConfiguredPiece(),
            [.. ofSplines.Keys],
            settings,
            network,
            roadParent!.Transform,
            ofSplines);
    }

    /// <summary>Copies values of the config to the settings, because they are needed while a piece is built.</summary>
    void ApplyConfig()
    {
        settings.AddPedestrianNodes = config.addPedestrianNode;
        settings.CrosswalkShapeType = config.nodeShapeType;
        settings.CrosswalkWidth = config.crosswalkWidth;
        settings.CrosswalkHeight = config.crosswalkHeight;
        if (config.pedestrianPathWidthType == RSGeneratorConfig.WidthType.Custom)
            settings.PedestrianRouteWidth = config.pedestrianPathWidth;
        if (config.crosswalkOffsetType == RSGeneratorConfig.CrosswalkOffsetType.Custom)
            settings.CrosswalkOffset = config.crosswalkOffset;
    }

    /// <summary>
    /// An empty piece with the config's lights and its speed limit for junctions. A piece that becomes a street gets its own limit later.
    /// </summary>
    Template ConfiguredPiece() => new(RoadTemplate!.Name, o =>
    {
        RoadTemplate.Fill(o);
        var piece = o.Get<RoadSegmentCreator>()!;
        config.ApplySettings(piece, RSGenType.Crossing, name: "");
        piece.Crosswalks.lineNodeOffset = config.lineNodeOffset;
    });

    RoadSceneUtils.StraightSegmentSettings GetSettings(DrawnStreet street)
    {
        var hasOwn = config.GetData(street.Name, out var own);
        street.LaneCount = own.CustomLaneCount ? own.LaneCount : settings.LaneCount;
        street.Width = own.DividerWidth + street.LaneCount * settings.LaneWidth * (own.ForceOneway ? 1 : 2);
        return new(settings)
        {
            LaneCount = street.LaneCount,
            DividerWidth = own.DividerWidth,
            IsOneWay = own.ForceOneway,
            IsEndOfOneWay = own.ReverseDirection,
            SpeedLimit = hasOwn ? own.SpeedLimit : config.splineSpeedLimit,
            AddPedestrianNodes = config.ShouldAddPedestrianNodes(street.Name),
            AddCrosswalk = false,
            PedestrianNodeSpacing = config.nodeSpacing,
            AutoStripWaypoints = config.stripOutNodes,
            StripAngle = config.minStripAngle,
            StripDistance = config.minStripDistance,
            GenerateInnerTrafficSpawnNodes = config.generateInnerPathSpawnNodes,
        };
    }

    /// <summary>Whether the piece is a street with a free end that is too short for cars, for example right behind a junction.</summary>
    bool IsStub(RoadSegmentCreator piece) => piece.IsCustomStraight && piece.GetTempPath(0)!.GetPathLength() < minRoadLength
        && piece.createdTrafficNodes.Exists(static node => !node.NodeIsMerged);

    // ---- locked pieces ----

    void KeepLocked(RSSceneBinding locked, List<RoadSegmentCreator> pieces)
    {
        if (pieces.Find(piece => TypeOf(piece) == locked.rsGenType && IsAt(piece, locked.bindingHash)) is not { } newPiece)
            return;
        List<TrafficNode> ends = [.. locked.RoadSegmentCreator!.createdTrafficNodes];
        var moved = GetMiddle(ends) - GetMiddle(newPiece.createdTrafficNodes);
        foreach (var node in newPiece.createdTrafficNodes)
        {
            var position = node.Transform.Position + moved;
            if (ends.MinBy(end => Vector3.DistanceSquared(end.Transform.Position, position)) is not { } end)
                break;
            ends.Remove(end);
            if (node.MergeNode is { } neighbour)
                MoveEnd(neighbour, end);
        }
        Remove(newPiece, pieces);
    }

    static void Remove(RoadSegmentCreator piece, List<RoadSegmentCreator> pieces)
    {
        pieces.Remove(piece);
        piece.Object.DestroyNow();
    }

    static Vector3 GetMiddle(List<TrafficNode> nodes) =>
        nodes.Aggregate(Vector3.Zero, (sum, node) => sum + node.Transform.Position) / Math.Max(nodes.Count, 1);

    static bool IsAt(RoadSegmentCreator piece, int hash)
    {
        var position = GetPlace(piece);
        for (var x = -SamePlace; x <= SamePlace; x++)
            for (var z = -SamePlace; z <= SamePlace; z++)
                if (RSGeneratorExtension.GetHash(position + new Vector3(x, 0, z)) == hash)
                    return true;
        return false;
    }

    /// <summary>Moves the end of a new piece to the end of an old one.</summary>
    static void MoveEnd(TrafficNode node, TrafficNode end)
    {
        var piece = node.Object.GetInParents<RoadSegmentCreator>()!;
        var rotation = Rotations.Look(-end.Transform.Forward);
        if (!piece.IsCustomStraight)
        {
            piece.MoveNode(node, end.Transform.Position, rotation);
            return;
        }
        var from = node.Transform.Position;
        var offset = end.Transform.Position - from;
        foreach (var point in piece.GetTempPath(0)!.Nodes)
            point.Position += offset * Math.Max(1 - Vector3.Distance(point.Position, from) / Pull, 0);
        node.Transform.Place(end.Transform.Position, rotation);
        piece.RecalculateCustomPath(recreatePath: true);
    }

    // ---- pieces and their streets ----

    void Bind(RoadSegmentCreator piece, DrawnStreet[] streets)
    {
        var position = GetPlace(piece);
        var source = streets.MinBy(street => street.GetCourse().Min(point => Vector3.DistanceSquared(point.Flat(), position)))!;
        var binding = piece.Object.Add<RSSceneBinding>();
        binding.rsGenType = TypeOf(piece);
        binding.SetBinding(source.Object, RSGeneratorExtension.GetHash(position));
        generatedSegments.Add(new(binding, binding.bindingHash));
        var made = source.Get<SplineCacheData>()!;
        made.SelectedSpline = source.Get<Spline>();
        made.Segments.Add(piece);
    }

    static RSGenType TypeOf(RoadSegmentCreator piece) => piece.IsCustomStraight ? RSGenType.SplineRoad : RSGenType.Crossing;

    /// <summary>
    /// Returns the place from which the piece's hash is calculated. For a street, it is the middle, because both ends of a loop are at the
    /// same place. The height is left out: it may differ a little each time, which would change the hash.
    /// </summary>
    static Vector3 GetPlace(RoadSegmentCreator piece) =>
        (piece.IsCustomStraight ? PathHelper.GetPosition(piece.GetTempPath(0)!, 0.5f) : piece.Transform.Position).Flat();
}
