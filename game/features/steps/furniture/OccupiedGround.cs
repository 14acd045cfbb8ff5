using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Tells whether a point is covered by a feature, such as a road, a building or water, so that no object may stand there. The features are
/// stored by squares of the ground, so that few must be tested.
/// </summary>
sealed class OccupiedGround
{
    const float Square = 50;

    readonly Dictionary<(int, int), List<Feature>> squares = [];

    public OccupiedGround(Tile tile, params FeatureSlot[] slots)
    {
        foreach (var feature in tile.GetFeatures<Feature>(slots))
        {
            var box = FootprintBox.Of(feature);
            var (low, high) = (SquareOf(box.Min.X, box.Min.Y), SquareOf(box.Max.X, box.Max.Y));
            for (var x = low.X; x <= high.X; x++)
                for (var z = low.Z; z <= high.Z; z++)
                {
                    if (!squares.TryGetValue((x, z), out var here))
                        squares[(x, z)] = here = [];
                    here.Add(feature);
                }
        }
    }

    static (int X, int Z) SquareOf(float x, float z) => ((int)MathF.Floor(x / Square), (int)MathF.Floor(z / Square));

    public bool IsOccupied(Vector3 point)
    {
        if (!squares.TryGetValue(SquareOf(point.X, point.Z), out var here))
            return false;
        foreach (var feature in here)
            if (feature is Road road
                ? road.FootprintContainsPoint(point)
                : PolygonExtensions.PointsContainPoint(feature.featureWorldPoints, point))
                return true;
        return false;
    }
}
