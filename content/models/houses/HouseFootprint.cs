namespace Streethaul.Content;

/// <summary>
/// The corners of a house, clockwise as seen from above. Wall i runs from corner i to corner i + 1, and the last wall back to corner 0.
/// </summary>
public readonly ref struct HouseFootprint(ReadOnlySpan<Vector2> corners)
{
    readonly ReadOnlySpan<Vector2> corners = corners;

    public int Count => corners.Length;

    public Vector3 Corner(int i, float height = 0) => new(corners[(i + Count) % Count].X, height, corners[(i + Count) % Count].Y);
    public float Length(int wall) => Vector3.Distance(Corner(wall), Corner(wall + 1));
    public Vector3 Along(int wall) => (Corner(wall + 1) - Corner(wall)).Normalized();
    public Vector3 Outward(int wall) => Vector3.Cross(Along(wall), Vector3.UnitY);
    public bool IsConvex(int corner) => Vector3.Dot(Outward(corner - 1), Along(corner)) < 0;

    /// <summary>
    /// The corner's place after both its walls were moved outwards. At sharp corners it is moved less, so that they don't stick out.
    /// </summary>
    public Vector3 Widened(int corner, float by, float height)
    {
        var before = Outward(corner - 1);
        var after = Outward(corner);
        return Corner(corner, height) + (before + after) * (by / MathF.Max(1 + Vector3.Dot(before, after), 0.7f));
    }
}

/// <summary>Random choices that are always the same for one place.</summary>
public readonly struct PlaceSeed(Vector3 place)
{
    /// <summary>
    /// Returns a random number from 0 to count - 1. It is always the same for the same place and <paramref name="question"/>. So two
    /// choices that don't depend on each other need two different questions.
    /// </summary>
    public int Pick(int question, int count)
    {
        var number = (uint)((int)place.X * 73856093 ^ (int)place.Z * 19349663 ^ question * 83492791) * 2654435761u;
        return (int)((number >> 12) % count);
    }
}
