using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// A town with a bus line round two blocks, a railway round it, and a tram: on the
/// streets or, if its vehicles are scene objects, on a track of its own.
/// </summary>
public static class TransitScene
{
    const float Width = 312, Depth = 150, Middle = 195;

    /// <summary>Metres from a turn's corner to its ends: in a sharper one, a bus would swing out into the oncoming lane.</summary>
    const float WideTurn = 24;

    public static void Fill(Scene scene, EntityType type)
    {
        var eye = TownScene.AddCamera(scene);
        // The tram's platform, or a bus stop in the street that the tram takes.
        if (type.IsScene())
            eye.Transform.Place(new(470, 13, 556), Rotations.Look(new(-0.3f, -0.35f, 1)));
        else
            eye.Transform.Place(new(497, 9, 545), Rotations.Look(new(0.35f, -0.32f, 1)));
        TownGuide.Add(scene, "Buses and trains", "A bus line, a tram and a railway. People wait at the stops and get on", sights:
        [
            new("The platform, where the train stops", new(420, 14, 455), new(20, -12, 35)),
            new("A bus stop on an avenue", new(560, 22, 474), new(20, -20, 28)),
            new("The eastern street, where the tram goes", new(800, 18, 560), new(12, -14, 30)),
        ]);
        TownCity.Add(Build(scene, hasSceneObjects: type.IsScene()), eye, type: type);
    }

    public static Town Build(Scene scene, bool hasSceneObjects)
    {
        var town = new Town(scene, new(500, 0, 500)) { TrafficRules = LetLanesMerge };
        Turn(0, 0, yaw: 180);
        var northWest = Turn(0, Depth, yaw: 270);
        var northEast = Turn(Width, Depth, yaw: 0);
        var southEast = Turn(Width, 0, yaw: 90);
        Junction(RoadSegmentType.MergeCrossRoad, 0, yaw: 90, lanes: 2);
        Junction(RoadSegmentType.DefaultCrossRoad, Depth, yaw: 270, lanes: 1);

        // An avenue in the south, between two pieces that narrow it. Both lie behind a junction, so that nobody
        // queues there: while a queue lasts, cars on the right lane would never let in those on the left one.
        var avenue = town.Piece(RoadSegmentType.MergeStraightRoad, Middle + 45, 0, yaw: -90, c => c.laneCount = 2);
        var south = town.BusStop(91, 0, yaw: 270, lanes: 2);
        town.Piece(RoadSegmentType.MergeStraightRoad, 42, 0, yaw: 90, c => c.laneCount = 2);

        var west = town.BusStop(0, Depth / 2, yaw: 0);
        var north = town.BusStop((Middle + Width) / 2, Depth, yaw: 90);
        town.Finish();
        // they enter the avenue on its left lane, and have to change to the right one
        town.Transit.BusLine(buses: 2, west, north, avenue.East, south);
        town.Transit.Railway(new(-60, -75), new(Width + 60, Depth + 65), platform: 95);
        if (hasSceneObjects)
            town.Transit.Shuttle(new(-48, 35), new(-48, 145));
        else
            town.Transit.TramLine(trams: 1, southEast.North, northWest.South, northEast.West);
        return town;

        // Nobody turns left into the middle street: a bus that comes the other way
        // and a car in front of it could wait for each other for ever.
        void Junction(RoadSegmentType type, float z, float yaw, int lanes) => town.Piece(type, Middle, z, yaw, c =>
        {
            c.directionCount = 3;
            c.laneCount = lanes;
            c.Paths.customNodeTurnSettings = true;
            c.Paths.customTurnDatas = [new() { LeftTurnCount = 0 }, new(), new(), new()];
        });

        TownPiece Turn(float x, float z, float yaw) => town.Turn(x, z, yaw, c => c.crossroadWidth = WideTurn);
    }

    /// <summary>
    /// Cars look at those beside them as soon as they come to where the lanes of the avenue run together.
    /// If they did so later, a bus and a car beside it would each be in the other's way.
    /// </summary>
    static void LetLanesMerge(SceneObject authored)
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
