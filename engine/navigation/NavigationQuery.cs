using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Looks for places and ways on a mesh. One thread at a time may use it, and a search lasts only until the mesh changes.</summary>
/// <param name="nodeMax">How many polygons a search may look at.</param>
public sealed class NavigationQuery(NavigationMesh mesh, int nodeMax)
{
    // Made at the first search: most queries only look at what is near.
    PathSearch? search;

    public NavigationLocation MapLocation(Vector3 point, Vector3 extents, int agentType, int areaMask = -1) =>
        mesh.MapLocation(point, extents, agentType, areaMask);

    /// <summary>Goes straight along the ground. Returns whether a wall is in the way.</summary>
    public static bool Raycast(NavigationLocation start, Vector3 target, int areaMask, out NavigationHit hit) =>
        SurfaceRay.Cast(start, target, areaMask, out hit);

    public PathQueryStatus BeginFindPath(NavigationLocation start, NavigationLocation end, int areaMask = -1)
    {
        if (!start.IsValid || !end.IsValid)
            return PathQueryStatus.Failure | PathQueryStatus.InvalidParam;
        search ??= new PathSearch(nodeMax);
        search.Begin(start, end, areaMask);
        return PathQueryStatus.InProgress;
    }

    /// <summary>Goes on with the search. Call it until the status says that it is over.</summary>
    public PathQueryStatus UpdateFindPath(int iterations) => search?.Update(iterations) ?? PathQueryStatus.Failure;

    /// <summary>Returns how many polygons the way crosses.</summary>
    public int EndFindPath() => search?.End() ?? 0;

    /// <summary>Copies the polygons from the start on, as many as there is room for. Returns how many those are.</summary>
    public int GetPathResult(Span<NavigationPolygon?> path) => search?.CopyTo(path) ?? 0;

    /// <summary>The ends of the common edge of two neighbours.</summary>
    public static bool GetPortalPoints(NavigationPolygon from, NavigationPolygon to, out Vector3 left, out Vector3 right)
    {
        foreach (var portal in from.Portals)
        {
            if (portal.To != to)
                continue;
            left = portal.Left;
            right = portal.Right;
            return true;
        }
        left = right = default;
        return false;
    }
}
