namespace Streethaul.Geometry;

/// <summary>
/// How a polygon of a single ring joins its points. PERF: nearly all are of that kind, and a dense tile keeps ten thousand; so those with
/// equally many corners share these arrays, which nobody writes to.
/// </summary>
sealed class RingIndexes
{
    const int MostShared = 32;

    static readonly RingIndexes[] shared = [.. Enumerable.Range(0, MostShared + 1).Select(corners => new RingIndexes(corners))];

    public readonly int[] EdgeStart, EdgeEnd, ComponentStart = [0], ComponentCount;

    RingIndexes(int corners)
    {
        EdgeStart = [.. Enumerable.Range(0, corners)];
        EdgeEnd = Array.ConvertAll(EdgeStart, corner => (corner + 1) % corners);
        ComponentCount = [corners];
    }

    public static RingIndexes Of(int corners) => corners <= MostShared ? shared[corners] : new RingIndexes(corners);
}
