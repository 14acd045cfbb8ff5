using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Lets the autopilot drive the active job: first to the trailer, then to the destination.</summary>
public sealed class JobPilot : SceneComponent
{
    /// <summary>Metres from a city street's centre line to the middle of its right lane.</summary>
    const float Lane = RoadConstants.roadWidth / 4;

    public Autopilot pilot = null!;
    Vector3[]? route;

    protected override void EachFrame()
    {
        var job = Game.Instance.Player.playerCacheData;
        var wanted = job.CurrentRouteWorld;
        if (wanted == route)
            return;
        route = wanted;
        pilot.Follow(route is { Length: > 1 } ? new DrivingLine(route, Lane, hasTrailer: route != job.routeWorld_spawnToPickup) : null);
    }
}
