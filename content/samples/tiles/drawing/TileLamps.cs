/*
 * Follows each outline of the road surface metre by metre and yields a lamp wherever one is due,
 * the tile's edge is far enough away and no parking place is near.
 */
namespace Streethaul.Content.Samples;

/// <summary>Places lamps along the kerbs of a tile.</summary>
static class TileLamps
{
    // All distances are in metres.
    const float FromKerb = 0.45f, Spacing = 14, FromEdge = 2, FromParkedCars = 4.5f;

    public static IEnumerable<(Vector3 Place, float Yaw)> Place(RoadSurface surface, Vector2 half, Transform[] parkingPlaces)
    {
        foreach (var ring in surface.Outlines())
        {
            Vector3[] closed = [.. ring.Append(ring[0]).Select(point => new Vector3(point.X, 0, point.Y))];
            var kerb = new DrawnRoadLine(closed);
            var sinceLast = Spacing / 2;
            for (var distance = 0f; distance < kerb.Length; distance += 1, sinceLast += 1)
            {
                var place = kerb.At(distance);
                if (MathF.Abs(place.X) > half.X - FromEdge || MathF.Abs(place.Z) > half.Y - FromEdge)
                {
                    // Counting restarts at half the spacing, as it does on each new ring, so the
                    // first lamp stands about 7 m along the kerb and not right at the edge.
                    sinceLast = Spacing / 2;
                    continue;
                }
                // The count keeps growing at a blocked place, so the lamp moves on to the next
                // free metre.
                if (sinceLast < Spacing || parkingPlaces.Any(parked => Vector3.Distance(parked.Position, place) < FromParkedCars))
                    continue;
                sinceLast = 0;
                // The yaw turns the lamp back towards the kerb.
                var away = (kerb.At(distance + 1) - kerb.At(distance - 1)).RightOnGround().Normalized();
                yield return (place + away * FromKerb, Rotations.Degrees(MathF.Atan2(-away.X, -away.Z)));
            }
        }
    }
}
