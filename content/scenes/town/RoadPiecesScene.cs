using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Every kind of road piece in one small network with traffic.</summary>
public static class RoadPiecesScene
{
    public static void Fill(Scene scene)
    {
        var camera = TownScene.AddCamera(scene);
        camera.Transform.Place(new(610, 130, 430), Rotations.Look(new(0.1f, -1, 1)));
        TownGuide.Add(scene, "Road pieces", "Every kind of road piece in one network", keys: "G  lanes", buttons: "View  lanes");
        LaneView.Add(scene);
        TownCity.Add(Build(scene), camera, CityReach.WholeTown(cars: 40));
    }

    public static Town Build(Scene scene)
    {
        var town = new Town(scene, new(500, 0, 500));

        // In the south the road widens before a junction and narrows behind it.
        town.Turn(0, 0, yaw: 180);
        town.Piece(RoadSegmentType.MergeStraightRoad, 50, 0, yaw: 90, c => c.laneCount = 2);
        town.Piece(RoadSegmentType.MergeCrossRoad, 110, 0, yaw: 90, c =>
        {
            c.directionCount = 3;
            c.laneCount = 2;
        });
        town.Piece(RoadSegmentType.MergeStraightRoad, 170, 0, yaw: -90, c => c.laneCount = 2);
        var southEast = town.Turn(220, 0, yaw: 90);

        // A one-way street leaves the west road and ends in the north.
        town.Piece(RoadSegmentType.MergeCrossRoadToOneWayRoad, 0, 100, yaw: 180, c => c.directionCount = 3);
        town.Piece(RoadSegmentType.OneWayStraight, 28, 100, yaw: 90);
        town.Piece(RoadSegmentType.OneWayTurn, 56, 100, yaw: 90);
        town.Piece(RoadSegmentType.MergeCrossRoadToOneWayRoad, 56, 200, yaw: -90, c =>
        {
            c.directionCount = 3;
            c.isEnterOfOneWay = [false];
        });

        town.Crossroad(110, 100, yaw: 180, c => c.directionCount = 3);
        town.Parking(165, 100, yaw: 90, places: 6);
        town.Turn(0, 200, yaw: -90);
        var ring = town.Roundabout(110, 200);
        var northEast = town.Turn(220, 200);
        town.Road(ring.East, [new(160, 205), new(185, 195)], northEast.West);
        town.Piece(RoadSegmentType.StraightRoad, 0, 50);

        // In the east a crossroad is put into a finished road, which is split for it.
        var east = town.Crossroad(220, 100, set: c => c.directionCount = 3);
        var road = town.Road(southEast.North, [], northEast.South);
        road.Creator.Split(east.Creator.Transform.Position, east.Creator, cutOffset: 10);
        road.Creator.Object.DestroyNow();

        AddLaneDetour(town, southEast.Creator, southEast.West, east.Creator, east.West);
        town.Finish();
        return town;
    }

    /// <summary>Adds a one-way road that leaves the corner straight on, and joins the crossroad from the opposite side.</summary>
    static void AddLaneDetour(Town town, RoadSegmentCreator corner, TrafficNode from, RoadSegmentCreator crossroad, TrafficNode to)
    {
        const float beside = TownPieces.LaneWidth / 2;
        foreach (var piece in (ReadOnlySpan<RoadSegmentCreator>)[corner, crossroad])
        {
            piece.ConvertToCustom();
            piece.Crosswalks.crosswalkConnectionType = CrosswalkConnectionType.AlongPath;
        }
        LaneExtrude.StartLaneExtrude(corner, from, 0, external: false)
            .CreateLaneExtrude(corner.Transform.Position + new Vector3(20, 0, -beside), Rotations.Yaw(90));
        LaneExtrude.StartLaneExtrude(crossroad, to, 0, external: true)
            .CreateLaneExtrude(crossroad.Transform.Position + new Vector3(20, 0, beside), Rotations.Yaw(90));
        corner.UpdateCrosswalk(includeConnection: true);
        crossroad.UpdateCrosswalk(includeConnection: true);

        // The new end has no lights yet, so all lights are created again.
        crossroad.ClearLights();
        crossroad.CreatePedestrianLights();
        crossroad.CreateTrafficLights();
        town.Piece(RoadSegmentType.OneWayTurn, 262, -beside, yaw: 90);
        town.Piece(RoadSegmentType.OneWayTurn, 262, 100 + beside);
    }
}
