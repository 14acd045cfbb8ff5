namespace Streethaul.Content;

/// <summary>Cuts flat faces along parallel lines, as seen from above. Each corner of a face has its colour.</summary>
static class FaceCuts
{
    /// <summary>Returns the parts of a convex face between the lines.</summary>
    /// <param name="direction">
    /// Direction across the lines. The number of the line on which a point lies is the dot product of both.
    /// </param>
    /// <param name="first">Number of the first line. Nothing is cut before it.</param>
    /// <param name="last">Number of the last line.</param>
    public static IEnumerable<(Vector3 Place, Color Color)[]> Cut(
        (Vector3 Place, Color Color)[] face,
        Vector3 direction,
        int first,
        int last)
    {
        var least = face.Min(corner => Vector3.Dot(corner.Place, direction));
        var most = face.Max(corner => Vector3.Dot(corner.Place, direction));
        for (var line = MathF.Max(MathF.Floor(least) + 1, first); line < most && line <= last; line++)
        {
            var (before, behind) = Part(face, corner => Vector3.Dot(corner, direction) - line);
            yield return before;
            face = behind;
        }
        yield return face;
    }

    /// <param name="distance">Returns the distance of a point from the line. It is negative before the line.</param>
    static ((Vector3, Color)[] Before, (Vector3, Color)[] Behind) Part((Vector3 Place, Color Color)[] face, Func<Vector3, float> distance)
    {
        List<(Vector3, Color)> before = [], behind = [];
        for (var i = 0; i < face.Length; i++)
        {
            var (corner, next) = (face[i], face[(i + 1) % face.Length]);
            var isBefore = distance(corner.Place) < 0;
            (isBefore ? before : behind).Add(corner);
            if (isBefore == distance(next.Place) < 0)
                continue;
            // Always calculated from the same side: two faces with a common edge must be cut at exactly the same point.
            var cut = isBefore ? Between(corner, next) : Between(next, corner);
            before.Add(cut);
            behind.Add(cut);
        }
        return ([.. before], [.. behind]);

        (Vector3, Color) Between((Vector3 Place, Color Color) near, (Vector3 Place, Color Color) far)
        {
            var share = distance(near.Place) / (distance(near.Place) - distance(far.Place));
            return (Vector3.Lerp(near.Place, far.Place, share), Color.Lerp(near.Color, far.Color, share));
        }
    }
}
