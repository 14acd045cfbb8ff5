using Streethaul.Splines;

namespace Streethaul.Content;

/// <summary>
/// Zooms the small map out when the truck has left the job's line, so that whoever missed a turn still sees the way back.
/// </summary>
public sealed class KeepsLineInSight : SceneComponent
{
    /// <summary>The line lies this share of the way to the map's edge.</summary>
    const float Margin = 0.75f;
    const float FarthestHalfSide = 500, ZoomSeconds = 0.7f;

    public Camera Map = null!;
    public Transform Truck = null!;

    /// <summary>Metres from the map's middle to its upper edge, on the line.</summary>
    public float HalfSide;

    protected override void EachFrame()
    {
        if (Game.Instance?.Player is not { } player)
            return;
        var away = DistanceTo(player.playerCacheData.CurrentRouteWorld, Truck.Position.OnGround());
        var wanted = Math.Clamp(away / Margin, HalfSide, FarthestHalfSide);
        Map.OrthographicSize = float.Lerp(Map.OrthographicSize, wanted, 1 - MathF.Exp(-Host.Time.Delta / ZoomSeconds));
    }

    /// <summary>0 without a line.</summary>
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
