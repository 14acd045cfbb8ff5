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
        var away = DistanceTo(player.playerCacheData.CurrentRouteWorld, Truck.Position.OnGround());
        var wanted = Math.Clamp(away / Margin, HalfSide, MaxHalfSide);
        Map.OrthographicSize = float.Lerp(Map.OrthographicSize, wanted, 1 - MathF.Exp(-Host.Time.Delta / ZoomSeconds));
    }

    /// <summary>Distance from the place to the line; 0 if the line is empty.</summary>
    static float DistanceTo(Vector3[] line, Vector3 place)
    {
        var nearest = float.PositiveInfinity;
        for (var i = 1; i < line.Length; i++)
        {
            var start = line[i - 1].OnGround();
            var side = line[i].OnGround() - line[i - 1].OnGround();
            var length = side.Length();
            if (length > 0)
                nearest = MathF.Min(nearest, Vector3.Distance(place, LineUtility.GetNearestPoint(start, side / length, place, 0, length)));
        }
        return float.IsFinite(nearest) ? nearest : 0;
    }
}
