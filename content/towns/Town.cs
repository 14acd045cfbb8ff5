using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// A town in a few lines. Put its junctions down, lead bent roads from one end of a piece to another, and finish it: ends that face each other are joined by
/// straight roads, and the others are closed. Places are metres east and north of the town's own place, and yaws turn clockwise, in degrees.
/// </summary>
public sealed class Town
{
    readonly Vector3 place;
    readonly RoadSegmentPlacer placer;
    readonly TownWalkways walkways;
    readonly List<(Vector3 Place, float Yaw)> benches = [];

    /// <summary>Keep it off both axes of the world: a place at 0 means none to traffic.</summary>
    public Town(Scene scene, Vector3 place)
    {
        this.place = place;
        Root = scene.Create("Town");
        Roads = scene.Create("Roads", Root).Add<RoadParent>(r => r.connectCrosswalks = true);
        placer = Root.Add<RoadSegmentPlacer>(p =>
        {
            p.roadNodeParent = Roads;
            p.RoadSegmentCreatorTemplate = TownPieces.Template;
            p.roadSnapPosition = false;
        });
        walkways = new(Roads, scene.Create("Walkways", Roads.Object).Add<PedestrianNodeCreator>(w =>
        {
            w.autoSnapPosition = false;
            w.autoSplitConnection = PedestrianNodeCreator.AutoSplitConnectionType.Disabled;
        }));
    }

    public SceneObject Root { get; }
    public RoadParent Roads { get; }

    // ---- roads ----

    /// <summary>Any piece of road. The last argument sets any field of its creator.</summary>
    public TownPiece Piece(RoadSegmentType type, float x, float z, float yaw = 0, Action<RoadSegmentCreator>? set = null) => new(placer.AddRoadSegmentCreator(At(x, z), creator =>
    {
        creator.Transform.Rotation = Rotations.Yaw(yaw);
        creator.roadSegmentType = type;
        TownPieces.SetUp(creator);
        set?.Invoke(creator);
        TownPieces.MakeRoom(creator);
    }));

    /// <summary>Four arms; a <c>directionCount</c> of 3 leaves out the one to the east.</summary>
    public TownPiece Crossroad(float x, float z, float yaw = 0, Action<RoadSegmentCreator>? set = null) => Piece(RoadSegmentType.DefaultCrossRoad, x, z, yaw, set);

    /// <summary>Joins a road from the south and one from the west, unless it is turned.</summary>
    public TownPiece Turn(float x, float z, float yaw = 0, Action<RoadSegmentCreator>? set = null) => Piece(RoadSegmentType.TurnRoad, x, z, yaw, set);

    public TownPiece Roundabout(float x, float z, Action<Roundabout>? set = null) => Piece(RoadSegmentType.Roundabout, x, z, set: creator =>
    {
        creator.Lights.addTrafficLights = creator.Lights.addPedestrianLights = false;
        creator.customCreator = creator.Object.Add<Roundabout>(r =>
        {
            r.InnerLaneWidth = 4.5f;
            r.OuterRadius = 24;
            r.PedestrianRadiusOffset = 4;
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
        road.Creator.SetLine(TownPieces.Bend([Ahead(from), .. over.Select(point => At(point.X, point.Y)), Ahead(to)], from.Transform.Forward, -to.Transform.Forward));
        return road;

        static Vector3 Ahead(TrafficNode end) => end.Transform.Position + end.Transform.Forward * TownPieces.Joint;
    }

    /// <summary>A road to the north, unless it is turned, with parking places on its right.</summary>
    public TownPiece Parking(float x, float z, float yaw, int places)
    {
        var road = Piece(RoadSegmentType.CustomSegment, x, z, yaw, creator => creator.crossroadWidth = TownParking.RoadLength(places) / 2);
        TownParking.AddPlaces(road.Creator, places);
        return road;
    }

    /// <summary>People sit on it and look along its yaw.</summary>
    public void Bench(float x, float z, float yaw = 0) => benches.Add((At(x, z), yaw));

    /// <summary>Joins and closes the roads, gives them their surface, and puts up houses that people live in.</summary>
    public void Finish()
    {
        placer.Connect();
        foreach (var end in TownEnds.FindOpen(Roads)) CloseEnd(end);
        placer.Connect();
        TownEnds.Check(Roads);
        var houses = new TownDrawing(Root, Roads).Draw();
        foreach (var door in houses.Doors) walkways.Join(door, PedestrianNodeType.House);
        foreach (var (bench, yaw) in benches) AddBench(bench, yaw);
        Roads.AddCrossroads();
        Roads.BakePathData();
    }

    void AddBench(Vector3 at, float yaw)
    {
        Props.Bench.Place(Root.Scene, at, yaw).Transform.SetParent(Root.Transform);
        var seat = walkways.Join(at, PedestrianNodeType.Sit);
        seat.Transform.Rotation = Rotations.Yaw(yaw);
        seat.Capacity = 2;
    }

    /// <summary>Cars turn round behind it.</summary>
    void CloseEnd(TrafficNode end)
    {
        var at = end.Transform.Position + end.Transform.Forward * TownPieces.Joint - place;
        var yaw = Rotations.Degrees(MathF.Atan2(end.Transform.Forward.X, end.Transform.Forward.Z));
        TownPieces.TurnBack(Piece(RoadSegmentType.CustomSegment, at.X, at.Z, yaw, creator => creator.crossroadWidth = 0).Creator, end.LaneCount);
    }

    Vector3 At(float x, float z) => place + new Vector3(x, 0, z);
}
