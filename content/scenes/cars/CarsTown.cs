using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Four blocks with a car park at their southern edge. An avenue of two lanes each way runs from west
/// to east, with the player's truck at its side, and the street to the north has a ramp. All scenes <c>cars-…</c> share it.
/// They have no pedestrians.
/// </summary>
static class CarsTown
{
    /// <summary>Metres from the middle to the outer streets.</summary>
    public const float Reach = 110;

    /// <summary>The junction in the middle of the town.</summary>
    public static readonly Vector3 Middle = new(500, 0, 500);

    /// <summary>Place of the player's truck. It stands at the kerb, because cars without bodies never drive round an obstacle.</summary>
    public static readonly Vector3 Truck = Middle + new Vector3(36, 0, -TownPieces.LaneWidth * 2 - 1.6f);

    /// <summary>Metres from the middle to the end of the car park.</summary>
    const float ParkReach = Reach + 110;

    public static bool Contains(Vector3 place)
    {
        const float halfStreet = 10;
        var from = Vector3.Abs(place - Middle);
        return from.X < Reach + halfStreet && from.Z < Reach + halfStreet
            || from.X < halfStreet && place.Z < Middle.Z && from.Z < ParkReach;
    }

    public static Town Build(Scene scene)
    {
        var town = new Town(scene, Middle);
        town.Turn(-Reach, -Reach, yaw: 180);
        town.Turn(-Reach, Reach, yaw: -90);
        town.Turn(Reach, Reach);
        town.Turn(Reach, -Reach, yaw: 90);
        town.AvenueEnd(-Reach, 0, yaw: 180);
        town.AvenueEnd(Reach, 0);
        var middle = town.Piece(RoadSegmentType.MergeCrossRoad, 0, 0, set: c => c.subLaneCount = 2);
        var north = town.Crossroad(0, Reach, yaw: -90, c => c.directionCount = 3);
        town.Crossroad(0, -Reach);
        town.CarPark(0, -Reach - 65, yaw: 180, places: 8);
        town.Finish();
        CarsRamp.Add(town, middle.North, north.South);
        return town;
    }
}
