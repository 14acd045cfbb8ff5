namespace Streethaul.Engine;

public static class PathConstants
{
    /// <summary>A path has at most this many corners, and crosses at most this many polygons.</summary>
    public const int PATH_NODE_MAX = 1000;
    public const string HUMANOID = "Humanoid";
}

/// <summary>The memory that one thread needs to plan a path. The arrays are created once, so that planning allocates nothing.</summary>
public sealed class PathMeshQueryPointer(NavigationQuery query)
{
    int isTaken;

    public NavigationQuery QueryValue { get; } = query;

    /// <summary>The polygons that the last path crosses.</summary>
    public NavigationPolygon?[] PolygonIdArray { get; } = new NavigationPolygon?[PathConstants.PATH_NODE_MAX];
    public NavigationLocation[] StraightPathArray { get; } = new NavigationLocation[PathConstants.PATH_NODE_MAX];
    public StraightPathFlags[] StraightPathFlagsArray { get; } = new StraightPathFlags[PathConstants.PATH_NODE_MAX];
    public float[] VertexSideArray { get; } = new float[PathConstants.PATH_NODE_MAX];

    /// <summary>
    /// Plans a path from start to end and returns its corners, including these two. If the end can't be reached, the path leads to the
    /// point nearest to it.
    /// </summary>
    /// <param name="iterationMax">The number of polygons that the search visits in one call.</param>
    public PathQueryStatus FindPath(
        NavigationLocation start,
        NavigationLocation end,
        int iterationMax,
        out ReadOnlySpan<NavigationLocation> corners)
    {
        corners = default;
        var search = QueryValue.BeginFindPath(start, end);
        while (PathUtils.HasStatus(search, PathQueryStatus.InProgress))
            search = QueryValue.UpdateFindPath(iterationMax);
        if ((search & PathQueryStatus.Success) == 0)
            return search;

        var pathSize = QueryValue.EndFindPath();
        if (pathSize > PathConstants.PATH_NODE_MAX)
            return PathQueryStatus.Failure | PathQueryStatus.BufferTooSmall;
        QueryValue.GetPathResult(PolygonIdArray);
        var count = 0;
        var status = PathUtils.FindStraightPath(
            start.Position,
            PolygonIdArray[pathSize - 1]!.ClosestPoint(end.Position),
            PolygonIdArray,
            pathSize,
            StraightPathArray,
            StraightPathFlagsArray,
            VertexSideArray,
            ref count,
            PathConstants.PATH_NODE_MAX);
        corners = StraightPathArray.AsSpan(0, count);
        return status == PathQueryStatus.Success ? search : status;
    }

    /// <summary>Reserves the memory for the calling thread. Returns false if another thread uses it.</summary>
    public bool TryReserve() => Interlocked.CompareExchange(ref isTaken, 1, 0) == 0;
    public void Release() => Volatile.Write(ref isTaken, 0);
}
