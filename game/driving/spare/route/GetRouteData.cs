using System.Collections;
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Converts a fetched route from world coordinates to those of the scene, which has its own origin.</summary>
[Obsolete]
public sealed class GetRouteData : SceneComponent
{
    public bool RouteReceived;
    public APICall_GetDirections directionsCall = null!;

    /// <summary>The route in world coordinates.</summary>
    public Vector3[] routePointsRaw = [];

    /// <summary>The route in scene coordinates.</summary>
    public Vector3[] routePointsTranslated = [];

    public static event Action<Vector3[]> onRouteTranslated
    {
        add => RouteListeners.Current.Translated += value;
        remove => RouteListeners.Current.Translated -= value;
    }

    public static GetRouteData? Instance => Host.Current?.Service<GetRouteData>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);
    protected override void TurnedOn() => directionsCall.RouteReceived += AddRoute;
    protected override void TurnedOff() => directionsCall.RouteReceived -= AddRoute;

    public void AddRoute(Vector2d[] route, Vector3[] routePoints)
    {
        routePointsRaw = routePoints;
        if (TileData.IsReferencePointSet)
            TranslateRoute();
        else
            StartRoutine(WaitForReferencePointSet());
    }

    IEnumerator WaitForReferencePointSet()
    {
        while (!TileData.IsReferencePointSet)
            yield return null;
        TranslateRoute();
    }

    void TranslateRoute()
    {
        routePointsTranslated = Array.ConvertAll(routePointsRaw, p => p - TileData.ReferencePoint);
        RouteReceived = true;
        RouteListeners.Current.Translated?.Invoke(routePointsTranslated);
    }

    /// <summary>The host keeps the listeners, so that they can be added before there is an <see cref="Instance"/>.</summary>
    sealed class RouteListeners
    {
        public Action<Vector3[]>? Translated;

        public static RouteListeners Current =>
            (Host.Current ?? throw new InvalidOperationException("No game is running.")).ServiceOrNew<RouteListeners>();
    }
}
