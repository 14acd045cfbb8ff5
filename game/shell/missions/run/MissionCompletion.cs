using System.Numerics;

namespace Streethaul.Shell;

/// <summary>The share of the route that the truck has driven. It never decreases, even if the truck turns back.</summary>
public sealed class MissionCompletion
{
    const float UpdateSeconds = 2;

    /// <summary>The share is only updated while the truck is at most this far from the route, in metres.</summary>
    const float MaxDistanceToRoute = 100;

    Vector3[] routePoints = [];

    /// <summary>For each point, its distance from the start along the route.</summary>
    float[] routeDistances = [];
    bool missionStarted;
    float sinceUpdate;

    public float currentCompletion { get; private set; }

    public void Start(Vector3[] route)
    {
        routePoints = Array.ConvertAll(route, p => p + new Vector3(0, MinimapRouteVisualization.Height, 0));
        routeDistances = new float[route.Length];
        for (var i = 1; i < route.Length; i++)
            routeDistances[i] = routeDistances[i - 1] + Vector3.Distance(routePoints[i - 1], routePoints[i]);
        missionStarted = true;
        currentCompletion = 0;
        sinceUpdate = 0;
    }

    /// <summary>Returns true if <see cref="currentCompletion"/> was updated.</summary>
    public bool Update(float seconds)
    {
        if (!missionStarted)
            return false;
        sinceUpdate += seconds;
        if (sinceUpdate <= UpdateSeconds)
            return false;
        sinceUpdate = 0;
        if (routeDistances is not [.., > 0 and var total])
            return false;
        if (MinimumDistanceToRoute(
                Game.Instance.Player.playerCacheData.currentPlayerPosition,
                out var along) > MaxDistanceToRoute)
            return false;
        currentCompletion = Math.Min(1, Math.Max(currentCompletion, along / total));
        return true;
    }

    public float MinimumDistanceToRoute(Vector3 position, out float along)
    {
        along = 0;
        if (routePoints.Length == 1)
            return Vector3.Distance(position, routePoints[0]);
        var nearest = float.MaxValue;
        for (var i = 0; i + 1 < routePoints.Length; i++)
        {
            var start = routePoints[i];
            var side = routePoints[i + 1] - routePoints[i];
            var squared = side.LengthSquared();
            var share = squared > 0 ? Math.Clamp(Vector3.Dot(position - start, side) / squared, 0, 1) : 0;
            var distance = Vector3.Distance(position, start + side * share);
            if (distance >= nearest)
                continue;
            nearest = distance;
            along = routeDistances[i] + MathF.Sqrt(squared) * share;
        }
        return nearest;
    }
}
