namespace Streethaul.Geometry;

/// <summary>
/// The arrays of indexes for a polygon that has only one ring. PERF: nearly all polygons are like that, and a dense tile has ten thousand.
/// So polygons with the same number of corners share these arrays, which must not be changed.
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
