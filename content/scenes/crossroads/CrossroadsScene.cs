using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content;

/// <summary>Every kind of junction in one town. Some of them are generated from the lines of their streets alone.</summary>
public static class CrossroadsScene
{
    /// <summary>Metres behind the middle of a junction at which a car has left it.</summary>
    const float BehindJunction = 15;

    public static void Fill(Scene scene)
    {
        var camera = TownScene.AddCamera(scene);
        camera.Transform.Place(new(576, 17, 597), Rotations.Look(new(1, -0.33f, 0.3f)));
        TownGuide.Add(scene, "Crossroads", "Every kind of junction, with an arrow light in front of you", sights:
        [
            new("This light turns green when somebody waits in the street below you", new(606, 25, 682), new(10, -25, 45)),
            new("An old quarter, made of nothing but the lines of its streets", new(690, 50, 415), new(60, -50, 80)),
        ]);
        TownCity.Add(Build(scene), camera, type: EntityType.HybridEntitySimplePhysics);
    }

    public static Town Build(Scene scene)
    {
        var town = new Town(scene, new(500, 0, 500));
        AddAvenue(town);
        AddOneWayStreet(town);
        AddLightWithSensor(town);
        town.Turn(0, 220, yaw: -90);

        var lines = new StreetsFromLines(town);
        lines.AddMeetingRoads();
        lines.AddOldQuarter();
        lines.AddJunctionOfPaths();
        town.Finish();
        return town;
    }

    /// <summary>
    /// An avenue with two lanes in each direction. It has a junction at each end, and one with an arrow light in the middle.
    /// </summary>
    static void AddAvenue(Town town)
    {
        town.AvenueEnd(0, 110, yaw: 180);
        town.AvenueEnd(220, 110);
        var cross = town.Piece(RoadSegmentType.MergeCrossRoad, 110, 110, set: c =>
        {
            c.subLaneCount = 2;
            c.trafficLightCrossroad!.SharedStateContainer = ArrowLight.Cycles;
        });
        ArrowLight.AddForLeftTurn(cross.Creator, cross.West);
    }

    static void AddOneWayStreet(Town town)
    {
        town.Piece(RoadSegmentType.MergeCrossRoadToOneWayRoad, 0, 50, yaw: 180, c => c.directionCount = 3);
        town.Piece(RoadSegmentType.OneWayStraight, 55, 50, yaw: 90);
        town.Piece(RoadSegmentType.MergeCrossRoadToOneWayRoad, 110, 50, set: c =>
        {
            c.directionCount = 3;
            c.isEnterOfOneWay = [false];
        });
    }

    /// <summary>
    /// Adds a junction whose southern street has red until a car drives over the sensor in that street. Until then, the other streets have
    /// green.
    /// </summary>
    static void AddLightWithSensor(Town town)
    {
        var crossroad = town.Crossroad(110, 220, yaw: -90, c => c.directionCount = 3);
        var loop = town.Piece(RoadSegmentType.StraightRoad, 110, 185).South;
        loop.TrafficNodeType = TrafficNodeType.TriggerLight;
        loop.Object.Add<TrafficNodeLightTriggerAuthoring>(trigger =>
        {
            trigger.sourceLight = crossroad.South.TrafficLightHandler;
            trigger.relatedLights.Add(crossroad.West.TrafficLightHandler!);
            trigger.Yellow = 3;
            trigger.TriggerDistance = Vector3.Distance(loop.Transform.Position, crossroad.Creator.Transform.Position) + BehindJunction;
        });
    }
}
