/*
 * Builds templates of square road tiles and sets them on a grid for tests of roads that change at
 * run time. Tile and Chunk get their roads from Build, and each template ends by baking a
 * RuntimeSegment from what it has made. Set only creates a tile in its cell; it joins the road
 * network when PlaceSegment is called, which PlaceBlocks does for its nine tiles.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Tests.Sim;

/// <summary>Square road tiles with a road end in the middle of their edges.</summary>
static class RoadTiles
{
    /// <summary>
    /// Edge length in metres, and also the distance between neighbouring cells.
    /// </summary>
    public const int Size = 24;

    public static readonly Template
        Cross = Tile(RoadSegmentType.DefaultCrossRoad),
        TCross = Tile(RoadSegmentType.DefaultCrossRoad, road => road.directionCount = 3),
        Turn = Tile(RoadSegmentType.TurnRoad),
        Straight = Tile(RoadSegmentType.StraightRoad),
        Avenue = Tile(RoadSegmentType.StraightRoad, road => road.laneCount = 2),
        OneWay = Tile(RoadSegmentType.OneWayStraight),
        Parking = Tile(RoadSegmentType.CustomSegment, complete: road => TownParking.AddPlaces(road, 3, firstPlace: -3)),
        End = Tile(RoadSegmentType.CustomSegment, complete: road => TownPieces.TurnBack(road, 1)),
        WideEnd = Tile(RoadSegmentType.CustomSegment, complete: road => TownPieces.TurnBack(road, 2));

    /// <summary>Four crossroads that are added and removed together.</summary>
    public static readonly Template Chunk = new("Chunk", o =>
    {
        // Counts through a square of two by two: i = 0 to 3 gives the cells (0, 0), (1, 0), (0, 1)
        // and (1, 1).
        for (var i = 0; i < 4; i++)
            Build(o, RoadSegmentType.DefaultCrossRoad).Transform.Position = new Vector3(i % 2, 0, i / 2) * Size;
        // The crossroads have just been created and moved. Physics must know their new places
        // before the nodes look for each other by raycast.
        PhysicsWorld.Of(o.Scene.Host).Sync();
        foreach (var node in o.GetInChildren<TrafficNode>().ToArray())
            node.ConnectSegments(new() { CloseRaycast = true, MaxConnectionLength = 2, AllowMerge = true, MergeDistance = 1 });
        o.Add<RuntimeSegment>().Bake();
    });

    /// <summary>A bench off the road, with a gate that opens to the pavement of a straight road in the west.</summary>
    public static readonly Template Park = new("Park", o =>
    {
        // With the park one cell east of a straight road, the gate lies 4.75 m east of the middle
        // of that road.
        PedestrianNode bench = Add(Vector3.Zero), gate = Add(new Vector3(4.75f - Size, 0, 0));
        bench.ChangeNodeType(PedestrianNodeType.Sit);
        bench.AddConnection(gate);
        gate.leftVertical = gate.rightVertical = true;
        gate.Object.Add<NodeCaster>();
        o.Add<RuntimeSegment>().Bake();

        PedestrianNode Add(Vector3 place) =>
            PedestrianNodeUtils.InstantiateTemplate(o.Scene, PedestrianNodeUtils.NodeTemplate, place, o.Transform);
    });

    /// <summary>
    /// The two callbacks run at different times: set changes the settings before the road is
    /// created, while complete adds to the finished road before it is baked.
    /// </summary>
    static Template Tile(RoadSegmentType type, Action<RoadSegmentCreator>? set = null, Action<RoadSegmentCreator>? complete = null) =>
        new(type.ToString(), o =>
        {
            var road = Build(o, type, set);
            complete?.Invoke(road);
            o.Add<RuntimeSegment>().Bake();
        });

    static RoadSegmentCreator Build(SceneObject o, RoadSegmentType type, Action<RoadSegmentCreator>? set = null)
    {
        var road = o.Scene.Create(TownPieces.Template, o).Get<RoadSegmentCreator>()!;
        road.roadSegmentType = type;
        TownPieces.SetUp(road);
        // Half the tile, 12 m, brings the road ends to the middle of the edges, where those of the
        // next tile meet them.
        road.crossroadWidth = road.subTrafficNodeDistanceFromCenter = Size / 2;
        road.Crosswalks.customCrossWalkOffset = road.Crosswalks.customCrossWalkOffset with { Z = 0 };
        set?.Invoke(road);
        road.Create();
        if (!road.IsCrossRoad)
            road.trafficLightCrossroad!.HasLights = false;
        return road;
    }

    /// <summary>Cells are counted from a point beside the world's origin, because traffic takes a position of 0 for none.</summary>
    public static RuntimeSegment Set(Scene scene, Template tile, int x, int z, float yaw = 0)
    {
        var o = scene.Create(tile);
        // Cell (0, 0) lies at (480, 0, 480), so small negative cells such as -1, at 456, are also
        // clear of 0.
        o.Transform.Place(new Vector3(20 + x, 0, 20 + z) * Size, Rotations.Yaw(yaw));
        return o.Get<RuntimeSegment>()!;
    }

    /// <summary>Four blocks with streets around and between them, which meet in nine tiles.</summary>
    public static RuntimeSegment[] PlaceBlocks(Scene scene)
    {
        // The yaw turns each piece so that its open sides face its neighbours; only the tile in
        // the middle is open on all four.
        RuntimeSegment[] tiles =
        [
            Set(scene, Turn, 0, 0, 180), Set(scene, TCross, 1, 0, 90), Set(scene, Turn, 2, 0, 90),
            Set(scene, TCross, 0, 1, 180), Set(scene, Cross, 1, 1), Set(scene, TCross, 2, 1),
            Set(scene, Turn, 0, 2, 270), Set(scene, TCross, 1, 2, 270), Set(scene, Turn, 2, 2),
        ];
        foreach (var tile in tiles)
            tile.PlaceSegment();
        return tiles;
    }
}
