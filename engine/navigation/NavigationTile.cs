/*
 * Divides the ground into square cells and holds the triangles of one cell with the links between
 * them. Add turns triangles into polygons and links those that share exact corners; the edges left
 * over are kept as open edges. JoinOwnEdges links these within the tile once all pieces are added,
 * and JoinWith links them to a neighbouring tile. Open edges stay listed after joining, so that
 * the tile can be joined again whenever a neighbour is rebuilt.
 */
using System.Numerics;
using Clipper2Lib;

namespace Streethaul.Engine;

record struct TileCell(int X, int Z)
{
    public const int Size = 32; // metres

    /// <summary>
    /// Rounds down rather than towards zero, so -0.5 m lies in cell -1 and not in cell 0.
    /// </summary>
    public static TileCell At(float x, float z) => new((int)MathF.Floor(x / Size), (int)MathF.Floor(z / Size));

    public readonly Rect64 Area =>
        new(Centimetres.Of(X * Size), Centimetres.Of(Z * Size), Centimetres.Of((X + 1) * Size), Centimetres.Of((Z + 1) * Size));

    public readonly TileCell Beside(int x, int z) => new(X + x, Z + z);
}

/// <summary>A square piece of the mesh. When an obstacle changes, only the tiles that it touches are built again.</summary>
sealed class NavigationTile
{
    /// <summary>
    /// Edges that no neighbouring triangle shares completely. They lie at walls, at other tiles, and where two pieces of ground meet.
    /// </summary>
    readonly List<(NavigationPolygon Polygon, int Edge)> openEdges = [];

    public List<NavigationPolygon> Polygons { get; } = [];

    /// <param name="triangles">Neighbouring triangles must share exactly the same corners.</param>
    public void Add(Paths64 triangles, float height, int area)
    {
        var waiting = new Dictionary<(Point64, Point64), (NavigationPolygon Polygon, int Edge)>();
        foreach (var triangle in triangles)
        {
            var size = Clipper.Area(triangle);
            if (size == 0)
                continue;
            // All triangles must run the same way round: the edge lookup below and
            // NavigationPolygon.ClosestPoint depend on it. This reverses the caller's path in
            // place.
            if (size < 0)
                triangle.Reverse();
            var polygon = new NavigationPolygon([.. triangle.Select(corner => Centimetres.ToMetres(corner, height))], area);
            Polygons.Add(polygon);
            for (var i = 0; i < 3; i++)
            {
                var start = triangle[i];
                var end = triangle[(i + 1) % 3];
                // Triangles with the same direction run along a shared edge in opposite ways. If
                // one has left (100,0) to (0,100) waiting, its neighbour arrives with (0,100) to
                // (100,0) and finds it by swapping the ends. A match is taken out, so it can't be
                // linked twice.
                if (waiting.Remove((end, start), out var neighbour))
                    PolygonJoints.Join((polygon, i), neighbour);
                else
                    waiting.TryAdd((start, end), (polygon, i));
            }
        }
        openEdges.AddRange(waiting.Values);
    }

    /// <summary>Connects the polygons of pieces that were triangulated separately.</summary>
    public void JoinOwnEdges()
    {
        for (var i = 0; i < openEdges.Count; i++)
            for (var j = i + 1; j < openEdges.Count; j++)
                PolygonJoints.Join(openEdges[i], openEdges[j]);
    }

    public void JoinWith(NavigationTile other, TileCell otherCell)
    {
        foreach (var edge in openEdges)
        {
            // Both ends have to lie in the other cell's square, widened by the gap. This keeps
            // edges along the common border and spares the rest the inner loop.
            if (!IsAtBorderOf(edge, otherCell))
                continue;
            foreach (var otherEdge in other.openEdges)
                PolygonJoints.Join(edge, otherEdge);
        }
    }

    public void Remove()
    {
        foreach (var polygon in Polygons)
            polygon.IsRemoved = true;
    }

    public void RemoveOldPortals()
    {
        foreach (var polygon in Polygons)
            polygon.Portals.RemoveAll(static portal => portal.To.IsRemoved);
    }

    static bool IsAtBorderOf((NavigationPolygon Polygon, int Edge) edge, TileCell cell)
    {
        var (start, end) = edge.Polygon.Edge(edge.Edge);
        return IsWithin(start, cell) && IsWithin(end, cell);
    }

    static bool IsWithin(Vector3 point, TileCell cell)
    {
        const float Near = PolygonJoints.Gap;
        float x = point.X - cell.X * TileCell.Size, z = point.Z - cell.Z * TileCell.Size;
        return x >= -Near && x <= TileCell.Size + Near && z >= -Near && z <= TileCell.Size + Near;
    }
}
