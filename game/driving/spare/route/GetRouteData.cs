using System.Collections;
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Converts a fetched route from world coordinates to those of the scene, which has its own origin.</summary>
[Obsolete]
public sealed class GetRouteData : SceneComponent
{
    public bool RouteReceived;
    public APICall_GetDirections directionsCall = null!;

    /// <summary>The route in world coordinates, and in scene coordinates.</summary>
    public Vector3[] routePointsRaw = [], routePointsTranslated = [];

    Action<Vector3[]>? translated;

    /// <summary>Listeners can only be added while there is an <see cref="Instance"/>.</summary>
    public static event Action<Vector3[]> onRouteTranslated
    {
        add => Instance?.translated += value;
        remove => Instance?.translated -= value;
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
        translated?.Invoke(routePointsTranslated);
    }
}
