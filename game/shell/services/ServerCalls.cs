using System.Collections;

namespace Streethaul.Shell;

/// <summary>Requests driving routes from the directions service. Coordinates are latitude and longitude.</summary>
public static class ServerCalls
{
    public static void FetchRoute(Vector2d from, Vector2d to, Action<bool, Vector2d[]>? onComplete) =>
        Game.Instance.helperOperations.Run(FetchRouteRoutine(from, to, onComplete));

    public static IEnumerator FetchRouteRoutine(Vector2d from, Vector2d to, Action<bool, Vector2d[]>? onComplete)
    {
        using var request = new RouteRequest(from, to);
        yield return request.Run();
        // It is normal that some streets can't be reached. The caller then chooses another one.
        if (request.Failure is { } reason)
            Log.Info($"No route: {reason}");
        Vector2d[] route = [.. request.Points?.Select(static p => new Vector2d(p.Latitude, p.Longitude)) ?? []];
        onComplete?.Invoke(request.Points is not null, route);
    }
}
