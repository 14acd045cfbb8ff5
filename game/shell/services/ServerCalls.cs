using System.Collections;

namespace Streethaul.Shell;

/// <summary>Asks the directions service for driving routes. Coordinates are latitude and longitude.</summary>
public static class ServerCalls
{
    public static void FetchRoute(Vector2d from, Vector2d to, Action<bool, Vector2d[]>? onComplete) =>
        Game.Instance.helperOperations.Run(FetchRouteRoutine(from, to, onComplete));

    public static IEnumerator FetchRouteRoutine(Vector2d from, Vector2d to, Action<bool, Vector2d[]>? onComplete)
    {
        using var request = new RouteRequest(from, to);
        yield return request.Send();
        var route = Read(request);
        onComplete?.Invoke(route is not null, route ?? []);
    }

    static Vector2d[]? Read(RouteRequest request)
    {
        try
        {
            return Array.ConvertAll(request.Read(), p => new Vector2d(p.Latitude, p.Longitude));
        }
        catch (Exception e)
        {
            // That no way leads to a street is an everyday answer; whoever asked draws another.
            Log.Info($"No route: {e.Message}");
            return null;
        }
    }
}
