using Rolvenn.Utilities;

namespace Streethaul.Content;

using static StreetPlan;

/// <summary>The player's truck with a trailer before the first crossing. Driving by itself, it goes round a block.</summary>
static class StreetTruck
{
    /// <summary>Metres from the middle of the road: cars park along the kerb.</summary>
    const float Lane = 2.6f;

    /// <summary>The view from behind looks down on this much street.</summary>
    const float CameraDistance = 18;

    static readonly Vector3 start = new(2.8f, 0, -1.5f);

    public static void Add(Scene scene, StreetUsers users)
    {
        var west = NorthSouth[1];
        var east = NorthSouth[2];
        var south = EastWest[0];
        var north = EastWest[1];
        var way = new DrivingLine([new(west, 0, south), new(west, 0, north), new(east, 0, north), new(east, 0, south)], Lane, isLoop: true);
        var (truck, trailer) = TestTrip.Add(scene, start, heading: 0, way, Trailers.TrailerBox);
        var eye = scene.Create("Camera");
        eye.Add<Camera>(c => c.Effects = new ScreenEffects());
        eye.Add<RigFollower>();
        eye.Add<CameraCapture>();
        users.Vehicles.Add(new(truck.vehicleRB!, Bounds.FromMinMax(TruckShape.FrameBox.Min, TruckShape.CabBox.Max)));
        users.Vehicles.Add(new(trailer.trailerBody, TrailerShape.LoadBox, Behind: CameraDistance));
    }
}
