using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Finds points and paths on a mesh. Only one thread at a time may use it, and a search has to end before the mesh changes.
/// </summary>
/// <param name="nodeMax">The largest number of polygons that a search may visit.</param>
public sealed class NavigationQuery(NavigationMesh mesh, int nodeMax)
{
    // Created at the first search for a path, since most queries only look for near points.
    PathSearch? search;

    public NavigationLocation MapLocation(Vector3 point, Vector3 extents, int agentType, int areaMask = -1) =>
        mesh.MapLocation(point, extents, agentType, areaMask);

    /// <summary>Follows a straight line on the mesh. Returns whether it hits the mesh's border before the target.</summary>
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

    /// <summary>Continues the search. Call it again while the status is InProgress.</summary>
    public PathQueryStatus UpdateFindPath(int iterations) => search?.Update(iterations) ?? PathQueryStatus.Failure;

    /// <summary>Ends the search. Returns the number of polygons that the path crosses.</summary>
    public int EndFindPath() => search?.End() ?? 0;

    /// <summary>Copies the path's polygons from its start, as many as fit. Returns their number.</summary>
    public int GetPathResult(Span<NavigationPolygon?> path) => search?.CopyTo(path) ?? 0;

    /// <summary>Finds the ends of the edge that two neighbouring polygons share.</summary>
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
