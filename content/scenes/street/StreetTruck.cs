using Rolvenn.Utilities;

namespace Streethaul.Content;

using static StreetPlan;

/// <summary>The player's truck with a trailer, in front of the first junction. With --drive it drives round a block by itself.</summary>
static class StreetTruck
{
    /// <summary>Metres from the middle of the road to the truck's path. The path keeps away from the cars parked at the kerb.</summary>
    const float Lane = 2.6f;

    /// <summary>Metres behind the trailer that other cars leave free, as they would otherwise be right below the camera.</summary>
    const float CameraDistance = 18;

    static readonly Vector3 start = new(2.8f, 0, -1.5f);

    public static void Add(Scene scene, StreetUsers users)
    {
        var west = StreetsNorthX[1];
        var east = StreetsNorthX[2];
        var south = StreetsEastZ[0];
        var north = StreetsEastZ[1];
        var path = new DrivingLine(
            [new(west, 0, south), new(west, 0, north), new(east, 0, north), new(east, 0, south)],
            Lane,
            isLoop: true);
        var (truck, trailer) = ReadyTruck.Add(scene, start, heading: 0, path, Trailers.TrailerBox);
        var camera = scene.Create("Camera");
        camera.Add<Camera>(c => c.Effects = new ScreenEffects());
        camera.Add<RigFollower>();
        camera.Add<CameraCapture>();
        users.Vehicles.Add(new(truck.vehicleRB!, Bounds.FromMinMax(TruckShape.FrameBox.Min, TruckShape.CabBox.Max)));
        users.Vehicles.Add(new(trailer.trailerBody, TrailerShape.LoadBox, FreeBehind: CameraDistance));
    }
}
