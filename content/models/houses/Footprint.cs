namespace Streethaul.Content;

/// <summary>The corners of a house, clockwise from above. Numbers go round: the last wall ends at corner <see cref="Count"/>.</summary>
public readonly ref struct Footprint(ReadOnlySpan<Vector2> corners)
{
    readonly ReadOnlySpan<Vector2> corners = corners;

    public int Count => corners.Length;

    public Vector3 Corner(int i, float height = 0) => new(corners[(i + Count) % Count].X, height, corners[(i + Count) % Count].Y);
    public float Length(int wall) => Vector3.Distance(Corner(wall), Corner(wall + 1));
    public Vector3 Along(int wall) => (Corner(wall + 1) - Corner(wall)).Normalized();
    public Vector3 Outward(int wall) => Vector3.Cross(Along(wall), Vector3.UnitY);
    public bool IsConvex(int corner) => Vector3.Dot(Outward(corner - 1), Along(corner)) < 0;

    /// <summary>Where the corner would be with both its walls moved out; sharp ones stay behind.</summary>
    public Vector3 Widened(int corner, float by, float height)
    {
        var before = Outward(corner - 1);
        var after = Outward(corner);
        return Corner(corner, height) + (before + after) * (by / MathF.Max(1 + Vector3.Dot(before, after), 0.7f));
    }
}

/// <summary>Choices that are the same for one place every time.</summary>
public readonly struct Dice(Vector3 place)
{
    /// <summary>From 0 to below the count; another question gets another answer.</summary>
    public int Roll(int question, int count)
    {
        var number = (uint)((int)place.X * 73856093 ^ (int)place.Z * 19349663 ^ question * 83492791) * 2654435761u;
        return (int)((number >> 12) % count);
    }
}
