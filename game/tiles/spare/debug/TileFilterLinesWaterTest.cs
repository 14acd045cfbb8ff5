/*
 * Checks whether a marker lies inside a loaded lake or river polygon and draws what the check
 * worked with. Test gathers the polygons of all loaded tiles, checks them one after the other
 * until one matches, and leaves the ray, the count and the polygons in fields. EachFrame only
 * draws those fields, so after the marker has moved, the ray and colours still show the last Test.
 * LogLoadedIds refreshes the same two lists and prints the numbers that indexOverride takes.
 */
using System.Numerics;

namespace Streethaul.Tiles;

public enum WaterPolygonType
{
    Lake,
    River,
}

/// <summary>
/// A debugging tool that tells whether a marker stands in water. It draws the ray whose intersections with the shore are counted for that.
/// </summary>
public sealed class TileFilterLinesWaterTest : SceneComponent
{
    static readonly Color dry = new(0, 1, 0), wet = new(1, 0, 0), crossing = new(1, 0, 1), found = new(1, 0.92156863f, 0.015686275f),
        lake = new(0, 0, 1), river = new(0, 1, 1);

    public SceneObject? point;

    /// <summary>If true, water polygons are drawn; the four fields below choose which.</summary>
    public bool drawFilteringPolygons = true;
    public bool drawFilteringPolygonsLakes, drawFilteringPolygonsRivers;
    public bool drawFilteringPolygonsContainingPolygon, drawFilteringPolygonsLastChecked;

    /// <summary>If true, only the polygon with the number <see cref="indexOverride"/> is tested, otherwise all are.</summary>
    public bool useIndexOverride;
    public WaterPolygonType indexOverrideType;
    public int indexOverride;

    public bool isContained;
    /// <summary>
    /// Handed by ref to each polygon check of a Test run, and set to zero only at the start of that
    /// run.
    /// </summary>
    public int intersectionCount;
    /// <summary>
    /// Each check overwrites this ray, so after a run it belongs to lastCheckedPolygon.
    /// </summary>
    public Edge raycastEdge;
    public Polygon? containingPolygon, lastCheckedPolygon;
    readonly List<Vector3> intersectionPoints = [];
    readonly List<Polygon> lakePolygons = [], riverPolygons = [];

    void CollectWaterPolygons()
    {
        // Both lists are emptied first, otherwise each further call would add the loaded polygons
        // a second time.
        lakePolygons.Clear();
        riverPolygons.Clear();
        TileData.ForAllTiles((Tile tile) =>
        {
            lakePolygons.AddRange(tile.GetFeatures<Polygon>(LakePolygon.Slot) ?? []);
            riverPolygons.AddRange(tile.GetFeatures<Polygon>(RiverPolygon.Slot) ?? []);
        });
    }

    public void LogLoadedIds()
    {
        CollectWaterPolygons();
        foreach (var (name, polygons) in new[] { ("Lake", lakePolygons), ("River", riverPolygons) })
        {
            Log.Info($"[TileFilterLinesWaterTest] {polygons.Count} {name.ToLowerInvariant()}s loaded:");
            for (var i = 0; i < polygons.Count; i++)
                Log.Info(
                    $"  {name}[{i}] id={polygons[i].id} points={polygons[i].featureWorldPoints.Length} holes={polygons[i].GetHoleWorldPoints().Length}");
        }
    }

    public void Test()
    {
        if (point is null)
            return;
        CollectWaterPolygons();
        isContained = false;
        intersectionCount = 0;
        containingPolygon = null;
        lastCheckedPolygon = null;
        // Rivers come first, so a marker in both a river and a lake is reported as being in the
        // river.
        List<Polygon> polygons = [.. riverPolygons, .. lakePolygons];
        if (useIndexOverride)
        {
            var chosen = indexOverrideType == WaterPolygonType.River ? riverPolygons : lakePolygons;
            if (chosen.Count == 0)
                Log.Warning($"[TileFilterLinesWaterTest] No {indexOverrideType} polygons loaded.");
            // The number is clamped: with 3 polygons, 7 picks the last one and -1 the first. An
            // empty list is handled apart, because Math.Clamp throws when its upper bound, here
            // -1, is below the lower.
            polygons = chosen.Count == 0 ? [] : [chosen[Math.Clamp(indexOverride, 0, chosen.Count - 1)]];
        }
        // Exists stops at the first hit, so lastCheckedPolygon is then the containing one; without
        // a hit it is the last of the list.
        isContained = polygons.Exists(polygon => CheckPolygon(polygon, [point.Transform.Position], MappingConstants.HalfTileSize));
        RecomputeIntersectionPoints();
    }

    bool CheckPolygon(Polygon polygon, Vector3[] points, float tileExtends)
    {
        // Stored before the check, so that a polygon that does not contain the marker can be drawn
        // too.
        lastCheckedPolygon = polygon;
        if (!PolygonExtensions.PolygonContainsAtLeastOnePoint(polygon, points, tileExtends, out raycastEdge, ref intersectionCount))
            return false;
        containingPolygon = polygon;
        return true;
    }

    void RecomputeIntersectionPoints()
    {
        intersectionPoints.Clear();
        // Needs the ray and polygon that the checks have just stored. If no polygon was checked,
        // the list of points stays empty.
        foreach (var edge in lastCheckedPolygon?.GetFeatureEdges() ?? [])
            if (PolygonExtensions.DoEdgesIntersect(raycastEdge, edge, out var intersection))
                intersectionPoints.Add(intersection);
    }

    protected override void EachFrame()
    {
        if (!DebugDraw.IsOn || point is null)
            return;
        DebugDraw.Line(point.Transform.Position, point.Transform.Position + Vector3.UnitY * 150, isContained ? wet : dry);
        // The ray turns red at any count but zero, while the upright line above shows the verdict,
        // so their colours can differ.
        DebugDraw.Line(raycastEdge.start, raycastEdge.end, intersectionCount != 0 ? wet : dry);
        foreach (var intersection in intersectionPoints)
            DebugDraw.Sphere(intersection, 5, crossing);
        if (drawFilteringPolygons)
            DrawPolygons();
    }

    void DrawPolygons()
    {
        Draw(drawFilteringPolygonsLakes, lakePolygons, lake);
        Draw(drawFilteringPolygonsRivers, riverPolygons, river);
        Draw(drawFilteringPolygonsContainingPolygon, [containingPolygon], found);
        Draw(drawFilteringPolygonsLastChecked, [lastCheckedPolygon], found);
    }

    static void Draw(bool isChosen, IEnumerable<Polygon?> polygons, Color color)
    {
        if (!isChosen)
            return;
        // A null entry, such as the containing polygon after a miss, has no edges and draws
        // nothing.
        foreach (var polygon in polygons)
            foreach (var edge in polygon?.GetFeatureEdges() ?? [])
                DebugDraw.Line(edge.start, edge.end, color);
    }
}
