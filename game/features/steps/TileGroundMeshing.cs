/*
 * Cuts the water out of the tile's square and builds a ground polygon from each remaining piece.
 * ClipGroundPolygon returns all rings in one array, and the sign of a ring's area tells an outer
 * ring from a hole. ProcessTile gives each hole to an outer ring, removes holes that would spoil
 * the mesh, and keeps the polygons until FinalizeProcessing adds them to the tile.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Creates the ground of a tile: a square with holes for lakes and rivers.</summary>
public sealed class TileGroundMeshing : TileStep
{
    sealed record Ground(Vector3[] Outer, List<Vector3[]> Holes);

    readonly List<GroundPolygon> groundPolygons = [];

    public override string StepTitle => "Ground meshing (with holes)";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        groundPolygons.Clear();
        var rings = Meshing.ClipGroundPolygon(tile.tileGround.pointArray, WaterRings(tile));
        var grounds = rings.Where(IsWindingPlus).Select(static ring => new Ground(ring, [])).ToList();
        if (loggingStatus)
            LogClippedRings(tile, grounds);
        // A hole goes to the smallest outer ring that contains it. A pond on an island of area
        // 200, inside ground of area 10000, thus belongs to the island. If no ring contains the
        // hole, MinBy returns null and the hole is dropped.
        foreach (var hole in rings)
            if (!IsWindingPlus(hole))
                grounds.Where(g => PolygonExtensions.PointsContainPoints(g.Outer, hole))
                    .MinBy(static g => SignedArea(g.Outer))?.Holes.Add(hole);
        foreach (var (outer, holes) in grounds)
        {
            RemoveTouchingHoles(holes);
            groundPolygons.Add(new GroundPolygon(0, tile.SceneTileCenter, outer, [.. holes]));
            if (loggingStatus)
                LogGroundPolygonTriangulation(tile, groundPolygons.Count - 1, outer.Length + holes.Sum(static h => h.Length), holes.Count);
        }
    }

    static Vector3[][] WaterRings(Tile tile)
    {
        var rings = new List<Vector3[]>();
        foreach (var water in tile.GetFeatures<WaterPolygon>([LakePolygon.Slot, RiverPolygon.Slot]))
        {
            rings.Add(water.featureWorldPoints);
            rings.AddRange(water.GetHoleWorldPoints());
        }
        return [.. rings];
    }

    /// <summary>Removes holes that cross another hole or lie in one, because the ground's mesh can't be built with them.</summary>
    static void RemoveTouchingHoles(List<Vector3[]> holes)
    {
        // Holes are only noted during the loops, because removing one would break the enumeration
        // of the list. Of two nested holes only the inner one goes, but of two that cross, both
        // go.
        var entangled = new HashSet<Vector3[]>();
        foreach (var a in holes)
            foreach (var b in holes)
            {
                // Compares references, so two separate rings with equal points are still tested
                // against each other.
                if (a == b)
                    continue;
                if (PolygonExtensions.PointsContainPoints(a, b))
                    entangled.Add(b);
                else if (RingsIntersect(a, b))
                    entangled.UnionWith([a, b]);
            }
        holes.RemoveAll(entangled.Contains);
    }

    /// <summary>
    /// A ring with an area of exactly 0 counts as a hole.
    /// </summary>
    public static bool IsWindingPlus(Vector3[] ring) => SignedArea(ring) > 0;
    public static float SignedArea(Vector3[] ring) => PolygonExtensions.SignedAreaXZ(ring);
    public static bool RingsIntersect(Vector3[] a, Vector3[] b) => PolygonExtensions.DoEdgeArraysIntersect(Rings.Edges(a), Rings.Edges(b));

    public static int CountRepeatedPoints(Vector3[] ring)
    {
        // The square of 0.001, as squared distances are compared.
        const float sameSquared = 1e-6f;
        // Counts pairs, not points: three points at the same place give 3.
        var repeated = 0;
        for (var i = 0; i < ring.Length; i++)
            for (var j = i + 1; j < ring.Length; j++)
                if (ring[i].IsCloseToSqrMagnitude(ring[j], sameSquared))
                    repeated++;
        return repeated;
    }

    static void LogClippedRings(Tile tile, List<Ground> grounds)
    {
        for (var i = 0; i < grounds.Count; i++)
        {
            var ring = grounds[i].Outer;
            Log.Info($"Tile {tile.TileID}: outer {i} points={ring.Length} area={MathF.Abs(SignedArea(ring)):F1} "
                + $"repeated points={CountRepeatedPoints(ring)}.");
        }
    }

    /// <summary>
    /// A polygon with v vertices and h holes splits into v + 2h - 2 triangles. A square with a
    /// square hole has 8 vertices, so 8 triangles are expected; another number hints at a faulty
    /// mesh.
    /// </summary>
    void LogGroundPolygonTriangulation(Tile tile, int index, int vertices, int holes) =>
        Log.Info($"Tile {tile.TileID}: ground polygon {index} holes={holes} vertices={vertices} "
            + $"triangles={(groundPolygons[index].polygonMeshInfo?.triangles?.Length ?? 0) / 3} (expected ~{vertices + 2 * holes - 2}).");

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(GroundPolygon.Slot, groundPolygons);

    public override object Clone() => new TileGroundMeshing();
}
