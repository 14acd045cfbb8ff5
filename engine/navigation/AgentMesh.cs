/*
 * Keeps the ground for one agent size as a grid of tiles and rebuilds single tiles when the ground
 * or the holes change. NavigationMesh.Update gets the affected cells from SetGround or CellsOf and
 * passes them to Cut, which builds each tile from the stored regions and the holes near it, then
 * joins it with its four neighbours. SetGround has to run before Cut when outlines change, since
 * Cut reads the regions it stores. Map only searches the finished tiles.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The navigation mesh for one type of agents, in square tiles.</summary>
sealed class AgentMesh(NavigationAgentType type)
{
    readonly Dictionary<TileCell, NavigationTile> tiles = [];
    List<WalkableRegion> regions = [];

    /// <summary>Replaces the ground. Returns the tiles that have to be built again.</summary>
    public HashSet<TileCell> SetGround(IEnumerable<WalkableOutline> outlines)
    {
        // Cells that already have a tile are included, because ground that has gone must be
        // cleared from them too. The set is a copy, so Cut can replace tiles while going through
        // it.
        var cells = new HashSet<TileCell>(tiles.Keys);
        regions = WalkableRegion.Of(outlines, type.Radius);
        foreach (var region in regions)
        {
            var first = CellAt(region.Bounds.left, region.Bounds.top);
            var last = CellAt(region.Bounds.right, region.Bounds.bottom);
            for (var x = first.X; x <= last.X; x++)
                for (var z = first.Z; z <= last.Z; z++)
                    cells.Add(new TileCell(x, z));
        }
        return cells;
    }

    public void Cut(IEnumerable<TileCell> cells, IReadOnlyCollection<NavigationHole> holes)
    {
        foreach (var cell in cells)
        {
            // The old polygons are marked first, because JoinWithNeighbours recognises outdated
            // portals by that mark. If two adjacent cells change, the first is briefly joined to
            // the second's old tile; building the second drops those portals and joins the two new
            // tiles.
            if (tiles.Remove(cell, out var old))
                old.Remove();
            var tile = TileCutter.Cut(cell, regions, HolesIn(cell, holes), type.Radius);
            JoinWithNeighbours(cell, tile);
            tiles.Add(cell, tile);
        }
    }

    /// <summary>The tiles that a hole touches.</summary>
    public IEnumerable<TileCell> CellsOf(NavigationHole hole)
    {
        // This margin has to match the one in HolesIn. Otherwise a hole could shape a tile that
        // isn't built again when the hole changes.
        var bounds = hole.Around(type.Radius + TileCutter.MostMargin);
        return CellsIn(bounds.Min, bounds.Max).Where(tiles.ContainsKey);
    }

    /// <summary>Finds the point of the mesh that is nearest to the given one, within a box round it.</summary>
    public NavigationLocation Map(Vector3 point, Vector3 extents, int areaMask)
    {
        var box = new Bounds(point, extents * 2);
        var nearest = default(NavigationLocation);
        var best = float.MaxValue;
        var first = TileCell.At(box.Min.X, box.Min.Z);
        var last = TileCell.At(box.Max.X, box.Max.Z);
        for (var x = first.X; x <= last.X; x++)
            for (var z = first.Z; z <= last.Z; z++)
            {
                if (!tiles.TryGetValue(new TileCell(x, z), out var tile))
                    continue;
                foreach (var polygon in tile.Polygons)
                {
                    if ((polygon.AreaBit & areaMask) == 0 || !polygon.Bounds.Intersects(box))
                        continue;
                    var closest = polygon.ClosestPoint(point);
                    var distance = Vector3.DistanceSquared(closest, point);
                    // Height counts in the distance, so the closer of two floors wins: 0.2 m away
                    // gives 0.04, 3 m away gives 9. The box is tested again because a polygon's
                    // bounds can touch it while the closest point lies outside.
                    if (distance >= best || !box.Contains(closest))
                        continue;
                    best = distance;
                    nearest = new NavigationLocation(polygon, closest);
                }
            }
        return nearest;
    }

    void JoinWithNeighbours(TileCell cell, NavigationTile tile)
    {
        ReadOnlySpan<(int X, int Z)> sides = [(1, 0), (-1, 0), (0, 1), (0, -1)];
        foreach (var (x, z) in sides)
        {
            if (!tiles.TryGetValue(cell.Beside(x, z), out var neighbour))
                continue;
            neighbour.RemoveOldPortals();
            tile.JoinWith(neighbour, cell.Beside(x, z));
        }
    }

    List<NavigationHole> HolesIn(TileCell cell, IReadOnlyCollection<NavigationHole> holes)
    {
        var least = new Vector3(cell.X, 0, cell.Z) * TileCell.Size;
        var most = least + new Vector3(TileCell.Size, 0, TileCell.Size);
        var within = new List<NavigationHole>();
        foreach (var hole in holes)
        {
            var bounds = hole.Around(type.Radius + TileCutter.MostMargin);
            if (bounds.Min.X <= most.X && bounds.Max.X >= least.X && bounds.Min.Z <= most.Z && bounds.Max.Z >= least.Z)
                within.Add(hole);
        }
        return within;
    }

    static IEnumerable<TileCell> CellsIn(Vector3 least, Vector3 most)
    {
        var first = TileCell.At(least.X, least.Z);
        var last = TileCell.At(most.X, most.Z);
        for (var x = first.X; x <= last.X; x++)
            for (var z = first.Z; z <= last.Z; z++)
                yield return new TileCell(x, z);
    }

    static TileCell CellAt(long x, long z)
    {
        // The point's y is the world's z. A bound at 3200 cm is 32 m and falls into cell 1, so
        // ground that ends exactly on a border also lists the next cell.
        var position = Centimetres.ToMetres(new Clipper2Lib.Point64(x, z), 0);
        return TileCell.At(position.X, position.Z);
    }
}
