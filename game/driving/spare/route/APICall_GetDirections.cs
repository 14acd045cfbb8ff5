using System.Collections;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Streethaul.Driving;

public delegate void OnRouteReceived(Vector2d[] route, Vector3[] mappedRoute);

/// <summary>Fetches the route from the prepared mission's spawn point to its pickup point.</summary>
public sealed class APICall_GetDirections : BaseAPICall
{
    /// <summary>Longitude in x, latitude in y.</summary>
    Vector2d[] route = [];

    /// <summary>The points of the route in world metres.</summary>
    Vector3[] mappedRoute = [];

    public event OnRouteReceived? RouteReceived;

    public Vector2d[] Route => route;

    public void FireTestCall() => StartRoutine(FetchRoute());

    /// <summary>If there is no route, an error is logged and <paramref name="onComplete"/> isn't called.</summary>
    public IEnumerator FetchRoute(Action? onComplete = null)
    {
        url = "v2/directions/";
        var cache = Game.Instance.Player.playerCacheData;
        using var request = new RouteRequest(cache.spawnPoint, cache.pickupPoint);
        yield return request.Run();
        if (request.Points is not { } points)
        {
            Log.Error($"There is no route to the pickup point: {request.Failure}");
            yield break;
        }
        route = Array.ConvertAll(points, static p => new Vector2d(p.Longitude, p.Latitude));
        mappedRoute = Array.ConvertAll(route, ToWorld);
        RouteReceived?.Invoke(route, mappedRoute);
        onComplete?.Invoke();
    }

    static Vector3 ToWorld(Vector2d point)
    {
        var world = SceneOrigin.ToWorld(point.y, point.x);
        return new Vector3((float)world.x, 0, (float)world.y);
    }

    /// <summary>Unused, because the route isn't fetched through the API client.</summary>
    public override void OnSuccess(JsonObject answer) { }
    public override void OnFail(string error) { }

    protected override void EachFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        for (var i = 1; i < mappedRoute.Length; i++)
            DebugDraw.Line(mappedRoute[i - 1] - TileData.ReferencePoint, mappedRoute[i] - TileData.ReferencePoint, new Color(0, 0, 1));
    }
}
