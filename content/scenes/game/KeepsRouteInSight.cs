using Streethaul.Splines;

namespace Streethaul.Content;

/// <summary>
/// Zooms the minimap out when the truck has left the job's route, so that a player who missed a turn still sees the route.
/// </summary>
public sealed class KeepsRouteInSight : SceneComponent
{
    /// <summary>Share of the distance to the map's edge at which the nearest point of the route is shown.</summary>
    const float Margin = 0.75f;
    const float MaxHalfSide = 500, ZoomSeconds = 0.7f;

    public Camera Map = null!;
    public Transform Truck = null!;

    /// <summary>Metres from the map's middle to its upper edge while the truck is on the route.</summary>
    public float HalfSide;

    protected override void EachFrame()
    {
        if (Game.Instance?.Player is not { } player)
            return;
        var away = LineUtility.DistanceOnGround(player.playerCacheData.CurrentRouteWorld, Truck.Position);
        var wanted = Math.Clamp(away / Margin, HalfSide, MaxHalfSide);
        Map.OrthographicSize = float.Lerp(Map.OrthographicSize, wanted, 1 - MathF.Exp(-Host.Time.Delta / ZoomSeconds));
    }
}
