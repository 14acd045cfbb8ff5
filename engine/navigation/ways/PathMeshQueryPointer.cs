namespace Streethaul.Engine;

public static class PathConstants
{
    /// <summary>The most corners that a way has, and the most polygons that it crosses.</summary>
    public const int PATH_NODE_MAX = 1000;
    public const string HUMANOID = "Humanoid";
}

/// <summary>What one thread needs to plan a way. The arrays are made once, so that planning allocates nothing.</summary>
public sealed class PathMeshQueryPointer(NavigationQuery query)
{
    int isTaken;

    public NavigationQuery QueryValue { get; } = query;

    /// <summary>The polygons that the last way crosses.</summary>
    public NavigationPolygon?[] PolygonIdArray { get; } = new NavigationPolygon?[PathConstants.PATH_NODE_MAX];
    public NavigationLocation[] StraightPathArray { get; } = new NavigationLocation[PathConstants.PATH_NODE_MAX];
    public StraightPathFlags[] StraightPathFlagsArray { get; } = new StraightPathFlags[PathConstants.PATH_NODE_MAX];
    public float[] VertexSideArray { get; } = new float[PathConstants.PATH_NODE_MAX];

    /// <summary>
    /// Plans a way from start to end, both of which are corners of it. A partial result leads to where one gets nearest to the end.
    /// </summary>
    /// <param name="iterationMax">How far the search gets in one go.</param>
    public PathQueryStatus FindWay(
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

        int pathSize = QueryValue.EndFindPath();
        if (pathSize > PathConstants.PATH_NODE_MAX)
            return PathQueryStatus.Failure | PathQueryStatus.BufferTooSmall;
        QueryValue.GetPathResult(PolygonIdArray);
        int count = 0;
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

    /// <summary>False if another thread has taken it.</summary>
    public bool TryTake() => Interlocked.CompareExchange(ref isTaken, 1, 0) == 0;
    public void Return() => Volatile.Write(ref isTaken, 0);
}
