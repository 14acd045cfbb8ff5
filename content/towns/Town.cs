using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// A town in a few lines. Put its junctions down, lead bent roads from one end of a piece to another, and
/// finish it: ends that face each other are joined by straight roads, and the others are closed. Places are
/// metres east and north of the town's own place, and yaws turn clockwise, in degrees.
/// </summary>
public sealed class Town
{
    /// <summary>Of pieces on which cars turn round.</summary>
    internal const string DeadEndName = "Dead end";

    readonly Vector3 place;
    readonly TownWalkways walkways;
    TownPlans? plans;
    bool isJoined, isAlive;

    /// <param name="place">Off both axes of the world.</param>
    public Town(Scene scene, Vector3 place)
    {
        if (place.X == 0 || place.Z == 0)
            throw new ArgumentException(
                $"A town can't lie at ({place.X:0}, {place.Z:0}), because traffic takes a place at 0 for none. Try (500, 500).");
        this.place = place;
        scene.Host.ServiceOrNew<TrafficGroupMaskSettings>(); // says who may park
        Root = scene.Create("Town");
        Roads = scene.Create("Roads", Root).Add<RoadParent>(r => r.connectCrosswalks = true);
        plans = new(Root.Add<RoadSegmentPlacer>(p =>
        {
            p.roadNodeParent = Roads;
            p.RoadSegmentCreatorTemplate = TownPieces.Template;
            p.roadSnapPosition = false;
        }));
        Barriers = new(Root);
        Roads.looseParts = scene.Create("Walkways", Roads.Object);
        walkways = new(Roads, Roads.looseParts.Add<PedestrianNodeCreator>(TownWalkways.SetUp));
        Transit = new(this, walkways);
    }

    public SceneObject Root { get; }
    public RoadParent Roads { get; }
    internal TownBarriers Barriers { get; }

    /// <summary>Buses, trams and trains, for a town that is finished.</summary>
    public TownTransit Transit { get; }

    // Whoever adds something too late or too early hears of it here. Otherwise it would be missing without a word.

    TownPlans Plans =>
        plans ?? throw new InvalidOperationException("The town is finished: streets, benches and the like have to be added before.");

    internal RoadParent FinishedRoads
    {
        get
        {
            if (plans is not null)
                throw new InvalidOperationException("The town has to be finished first.");
            if (isAlive)
                throw new InvalidOperationException("Cars and people are there already: lines have to be added before.");
            return Roads;
        }
    }

    /// <summary>For pieces that somebody else lays, as an editor does.</summary>
    internal RoadSegmentPlacer Placer => Plans.Placer;

    /// <summary>Changes the records by which the town's traffic drives.</summary>
    public Action<SceneObject>? TrafficRules { get; set; }

    /// <summary>What becomes an entity, and leaves no object behind.</summary>
    internal List<SceneObject> Baked { get; } = [];

    // ---- roads ----

    /// <summary>Any piece of road. The last argument sets any field of its creator.</summary>
    public TownPiece Piece(RoadSegmentType type, float x, float z, float yaw = 0, Action<RoadSegmentCreator>? set = null)
    {
        var piece = Plans.Placer.AddRoadSegmentCreator(At(x, z), creator =>
        {
            creator.Transform.Rotation = Rotations.Yaw(yaw);
            creator.roadSegmentType = type;
            TownPieces.SetUp(creator);
            set?.Invoke(creator);
            TownPieces.MakeRoom(creator);
        });
        if (type == RoadSegmentType.MergeStraightRoad)
            TownPieces.LetLanesMerge(piece);
        // Without posts, cars would wait at lights that nobody sees.
        if (!piece.Lights.addTrafficLights)
            piece.trafficLightCrossroad!.HasLights = false;
        return new(piece);
    }

    /// <summary>Four arms; a <c>directionCount</c> of 3 leaves out the one to the east.</summary>
    public TownPiece Crossroad(float x, float z, float yaw = 0, Action<RoadSegmentCreator>? set = null) =>
        Piece(RoadSegmentType.DefaultCrossRoad, x, z, yaw, set);

    /// <summary>Joins a road from the south and one from the west, unless it is turned.</summary>
    public TownPiece Turn(float x, float z, float yaw = 0, Action<RoadSegmentCreator>? set = null) =>
        Piece(RoadSegmentType.TurnRoad, x, z, yaw, set);

    public TownPiece Roundabout(float x, float z, Action<Roundabout>? set = null) => Piece(RoadSegmentType.Roundabout, x, z, set: creator =>
    {
        creator.customCreator = creator.Object.Add<Roundabout>(r =>
        {
            TownPieces.SetUp(r);
            set?.Invoke(r);
        });
    });

    /// <summary>A road of any shape from one end to another.</summary>
    public TownPiece Road(TrafficNode from, IReadOnlyList<Vector2> over, TrafficNode to, Action<RoadSegmentCreator>? set = null)
    {
        var road = Piece(RoadSegmentType.CustomStraightRoad, 0, 0, set: creator =>
        {
            creator.laneCount = from.LaneCount;
            set?.Invoke(creator);
        });
        road.Creator.SetLine(TownPieces.Bend(
            [Ahead(from), .. over.Select(point => At(point.X, point.Y)), Ahead(to)],
            from.Transform.Forward,
            -to.Transform.Forward));
        return road;

        static Vector3 Ahead(TrafficNode end) => end.Transform.Position + end.Transform.Forward * TownPieces.Joint;
    }

    /// <summary>Cars that come from the south turn round here, unless it is turned.</summary>
    public void DeadEnd(float x, float z, float yaw, int lanes)
    {
        var end = Piece(RoadSegmentType.CustomSegment, x, z, yaw, creator =>
        {
            creator.crossroadWidth = 0;
            creator.Crosswalks.customCrossWalkOffset = TownPieces.BeforeLoop;
        });
        end.Creator.Object.Name = DeadEndName;
        TownPieces.TurnBack(end.Creator, lanes);
    }

    /// <summary>A road to the north, unless it is turned, with parking places on its right.</summary>
    public TownPiece Parking(float x, float z, float yaw, int places)
    {
        var road = Piece(RoadSegmentType.CustomSegment, x, z, yaw, creator => creator.crossroadWidth = TownParking.RoadLength(places) / 2);
        TownParking.AddPlaces(road.Creator, places);
        return road;
    }

    /// <summary>
    /// A blind road to the north, unless it is turned, with parking places behind a
    /// bar. Cars queue to get in, and leave in the order in which they came.
    /// </summary>
    public TownPiece CarPark(float x, float z, float yaw, int places)
    {
        var park = Parking(x, z, yaw, places);
        var toQueue = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(yaw))
            * -(TownParking.RoadLength(places) / 2 + TownPieces.Joint + TownCarPark.QueueLength / 2);
        Piece(
            RoadSegmentType.StraightRoad,
            x + toQueue.X,
            z + toQueue.Z,
            yaw,
            creator => creator.crossroadWidth = TownCarPark.QueueLength / 2);
        Plans.CarParks.Add(park);
        return park;
    }

    /// <summary>Puts a barrier at both ends of a road, which opens for every car that comes.</summary>
    public void Bar(TownPiece road) => Plans.Barred.Add(road);

    /// <summary>A road to the north, unless it is turned, with a bay for buses on its right. Returns where they stop.</summary>
    public TrafficNode BusStop(float x, float z, float yaw, int lanes = 1) =>
        TownBusStop.AddBay(Piece(RoadSegmentType.CustomSegment, x, z, yaw, creator =>
        {
            creator.laneCount = lanes;
            creator.crossroadWidth = TownBusStop.RoadLength / 2;
        }).Creator);

    /// <summary>
    /// People sit on it and look along its yaw, to where the nearest way has to
    /// be: they would come through the back of the bench otherwise.
    /// </summary>
    public void Bench(float x, float z, float yaw = 0) => Plans.Benches.Add((At(x, z), yaw));

    /// <summary>Something for people to do, beside the nearest way. The last argument sets any field of its node.</summary>
    public void Spot(PedestrianNodeType type, float x, float z, Action<PedestrianNode>? set = null) =>
        Plans.Spots.Add((At(x, z), type, set));

    /// <summary>
    /// A way on foot through the points, whose ends join the nearest pavements. Where two have the same point, one can turn off.
    /// </summary>
    public void Footpath(params ReadOnlySpan<Vector2> points)
    {
        var path = new Vector3[points.Length];
        for (var i = 0; i < path.Length; i++)
            path[i] = At(points[i].X, points[i].Y);
        Plans.Footpaths.Add(path);
    }

    /// <summary>A way on foot that climbs. People follow it up only if their settings align them to the ground.</summary>
    public void Ramp(params ReadOnlySpan<Vector3> points)
    {
        var path = points.ToArray();
        foreach (ref var point in path.AsSpan())
            point += place;
        Plans.Footpaths.Add(path);
    }

    /// <summary>A paved place without houses.</summary>
    public void Square(Vector2 least, Vector2 most) => Plans.Squares.Add((least + Ground(place), most + Ground(place)));

    /// <summary>Joins and closes the roads. A town with mistakes can't be finished.</summary>
    public IReadOnlyList<TownMistake> FindMistakes()
    {
        if (!isJoined)
        {
            isJoined = true;
            JoinRoads(Plans.Placer);
        }
        return [.. TownEnds.FindMistakes(Roads), .. TownOverlaps.Find(Roads)];
    }

    /// <summary>
    /// Joins and closes the roads, gives them their surface, and puts up houses that people live in, unless they would hide the streets.
    /// </summary>
    public void Finish(bool hasHouses = true)
    {
        if (FindMistakes() is { Count: > 0 } mistakes)
            throw new InvalidOperationException(string.Join(Environment.NewLine, mistakes.Select(static mistake => mistake.Text)));
        var houses = new TownDrawing(Root, Roads, Plans.Squares, Plans.WaysBetweenHouses(walkways)).Draw(hasHouses);
        foreach (var door in houses.Doors)
            walkways.Join(door, PedestrianNodeType.House);
        foreach (var path in Plans.Footpaths)
            walkways.Lead(path);
        foreach (var (bench, yaw) in Plans.Benches)
            AddBench(bench, yaw);
        foreach (var (spot, type, set) in Plans.Spots)
        {
            var node = walkways.Join(spot, type);
            set?.Invoke(node);
        }
        Roads.AddCrossroads();
        foreach (var road in Plans.Barred)
            foreach (var end in road.Creator.createdTrafficNodes.Take(2))
                Barriers.Add(end);
        foreach (var park in Plans.CarParks)
            TownCarPark.Guard(park.Creator, Roads, Barriers);
        Roads.BakePathData();
        TownCrossings.LetPeopleLookOut(Roads);
        plans = null;
    }

    /// <summary>Cars and people are about to come. Returns the roads that they will need.</summary>
    internal RoadParent ComeToLife()
    {
        var roads = FinishedRoads;
        isAlive = true;
        return roads;
    }

    void JoinRoads(RoadSegmentPlacer placer)
    {
        placer.Connect();
        TownEnds.SeparateAskew(Roads);
        foreach (var end in TownEnds.FindOpen(Roads))
            CloseEnd(end);
        placer.Connect();
    }

    void AddBench(Vector3 at, float yaw)
    {
        var node = walkways.Join(at, PedestrianNodeType.Sit);
        node.Transform.Rotation = Rotations.Yaw(yaw);
        TownBench.SetUp(node);
        TownBench.Put(node, Root);
    }

    void CloseEnd(TrafficNode end)
    {
        var at = end.Transform.Position + end.Transform.Forward * TownPieces.Joint - place;
        DeadEnd(at.X, at.Z, Rotations.Degrees(MathF.Atan2(end.Transform.Forward.X, end.Transform.Forward.Z)), end.LaneCount);
    }

    internal Vector3 At(float x, float z) => place + new Vector3(x, 0, z);

    static Vector2 Ground(Vector3 place) => new(place.X, place.Z);
}
