using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// A town with a bus line round two blocks, a railway round the town, and a tram. If vehicles are scene objects, the tram has a track of
/// its own, otherwise it uses the streets. All scenes <c>transit…</c> use this town.
/// </summary>
public static class TransitScene
{
    const float Width = 312, Depth = 150, Middle = 195;

    /// <summary>Metres from a turn's corner to its ends. In a sharper turn a bus would reach into the oncoming lane.</summary>
    const float TurnLength = 24;

    public static void Fill(Scene scene, EntityType type)
    {
        var camera = TownScene.AddCamera(scene);
        // The camera shows the tram's platform, or a bus stop in the street that the tram uses.
        if (type.IsScene())
            camera.Transform.Place(new(470, 13, 556), Rotations.Look(new(-0.3f, -0.35f, 1)));
        else
            camera.Transform.Place(new(497, 9, 545), Rotations.Look(new(0.35f, -0.32f, 1)));
        List<Viewpoint> sights =
        [
            new("The platform, where the train stops", new(420, 14, 455), new(20, -12, 35)),
            new("A bus stop on an avenue", new(560, 22, 474), new(20, -20, 28)),
        ];
        if (!type.IsScene())
            sights.Add(new("The eastern street, where the tram goes", new(812, 20, 560), new(2, -14, 32)));
        TownGuide.Add(scene, "Buses and trains", "A bus line, a tram and a railway. People wait at the stops and get on", sights: sights);
        TownCity.Add(Build(scene, hasSceneObjects: type.IsScene()), camera, forEachNode: 0.54f, type: type);
    }

    public static Town Build(Scene scene, bool hasSceneObjects)
    {
        var town = new Town(scene, new(500, 0, 500)) { TrafficRules = SetMergingRules };
        Turn(0, 0, yaw: 180);
        var northWest = Turn(0, Depth, yaw: 270);
        var northEast = Turn(Width, Depth, yaw: 0);
        var southEast = Turn(Width, 0, yaw: 90);
        Junction(RoadSegmentType.MergeCrossRoad, 0, yaw: 90, lanes: 2);
        Junction(RoadSegmentType.DefaultCrossRoad, Depth, yaw: 270, lanes: 1);

        // An avenue in the south, between two pieces that narrow it. Both lie behind a junction, so that no queue
        // forms there: cars in a queue on the right lane would never let in those from the left one.
        var avenue = town.Piece(RoadSegmentType.MergeStraightRoad, Middle + 45, 0, yaw: -90, c => c.laneCount = 2);
        var south = town.BusStop(91, 0, yaw: 270, lanes: 2);
        town.Piece(RoadSegmentType.MergeStraightRoad, 42, 0, yaw: 90, c => c.laneCount = 2);

        var west = town.BusStop(0, Depth / 2, yaw: 0);
        var north = town.BusStop((Middle + Width) / 2, Depth, yaw: 90);
        // Between the houses, these lead from the western street to the platforms.
        town.Square(new(-27, 7.5f), new(-9, 15));
        if (hasSceneObjects)
            town.Square(new(-27, 88), new(-9, 92));
        town.Finish();
        // Buses enter the avenue on its left lane, and change to the right one.
        town.Transit.BusLine(buses: 2, west.Stop, north.Stop, avenue.East, south.Stop);
        town.Transit.Railway(new(-60, -75), new(Width + 60, Depth + 65), platform: 95);
        if (hasSceneObjects)
            town.Transit.Shuttle(new(-48, 35), new(-48, 145));
        else
            town.Transit.TramLine(trams: 1, southEast.North, northWest.South, northEast.West);
        return town;

        // No left turns into the middle street: an oncoming bus and a car in front of it could wait for each other for ever.
        void Junction(RoadSegmentType type, float z, float yaw, int lanes) => town.Piece(type, Middle, z, yaw, c =>
        {
            c.directionCount = 3;
            c.laneCount = lanes;
            c.Paths.customNodeTurnSettings = true;
            c.Paths.customTurnDatas = [new() { LeftTurnCount = 0 }, new(), new(), new()];
        });

        TownPiece Turn(float x, float z, float yaw) => town.Turn(x, z, yaw, c => c.crossroadWidth = TurnLength);
    }

    /// <summary>
    /// Makes cars look out for cars beside them early before the avenue's lanes merge. If they did so later, a bus and a car beside it
    /// would block each other.
    /// </summary>
    static void SetMergingRules(SceneObject authored)
    {
        const float merging = 30;
        authored.Get<TrafficObstacleConfigAuthoring>()!.Config = TrafficValues.ObstaclesInCrowdedStreets with
        {
            PriorityToRight = true,
            StopDistanceForSameTargetNodeSq = merging * merging,
            CalculateDistanceToIntersectPointSq = merging * merging,
        };
    }
}
