namespace Streethaul.Content;

/// <summary>Four blocks with a car park at their southern edge.</summary>
static class CarsTown
{
    /// <summary>Metres from the middle to the outer streets.</summary>
    public const float Reach = 110;

    /// <summary>The crossing in the middle.</summary>
    public static readonly Vector3 Middle = new(500, 0, 500);

    /// <summary>Metres from the middle to the end of the car park.</summary>
    const float ParkReach = Reach + 110;

    public static bool Contains(Vector3 place)
    {
        const float halfStreet = 10;
        var from = Vector3.Abs(place - Middle);
        return from.X < Reach + halfStreet && from.Z < Reach + halfStreet || from.X < halfStreet && place.Z < Middle.Z && from.Z < ParkReach;
    }

    public static Town Build(Scene scene)
    {
        var town = new Town(scene, Middle);
        town.Turn(-Reach, -Reach, yaw: 180);
        town.Turn(-Reach, Reach, yaw: -90);
        town.Turn(Reach, Reach);
        town.Turn(Reach, -Reach, yaw: 90);
        town.Crossroad(-Reach, 0, yaw: 180, c => c.directionCount = 3);
        town.Crossroad(0, Reach, yaw: -90, c => c.directionCount = 3);
        town.Crossroad(Reach, 0, set: c => c.directionCount = 3);
        town.Crossroad(0, -Reach);
        town.Crossroad(0, 0);
        town.CarPark(0, -Reach - 65, yaw: 180, places: 8);
        town.Finish();
        return town;
    }
}
