using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Base of all areas of a tile. Its outline and meshes are relative to its own centre, and are computed by the constructor on a worker
/// task.
/// </summary>
public abstract class Polygon : Feature, IProximityActor, ILODActor, IFlatMeshInfo
{
    public readonly string type, subType, lyr, objClass;
    public readonly string? objSubclass;
    public readonly int appearanceIndex;
    public string colorString = "#FFFFFF";
    public Color color = Color.White;
    public float renderHeight, minRenderHeight;

    /// <summary>Area in square metres. It stays 0 for buildings until <see cref="CalculateArea"/> is called.</summary>
    public float area;

    public PolygonMeshInfo? polygonMeshInfo { get; protected init; }
    public virtual PolygonMeshInfo? polygonMeshInfo_flat { get; protected init; }
    public virtual PolygonMeshInfo? polygonMeshInfo_LOD0 { get; protected init; }
    public virtual PolygonMeshInfo? polygonMeshInfo_LOD1 { get; protected init; }

    /// <summary>The edges of all rings in scene space.</summary>
    public Edge[] polygonWorldEdges = [];

    /// <summary>The outer ring relative to the feature's centre.</summary>
    public readonly Vector3[] polygonLocalPoints;

    /// <summary>All rings relative to the feature's centre; the outer one runs clockwise.</summary>
    public readonly FlatPolygon rawPolygon;
    public Bevel? polygonBevel { get; protected set; }
    public FlatPolygon beveledPolygon { get; protected set; }

    protected Polygon(MapArea source, float renderHeight) : base(source.Ring, null, source.TileCenter)
    {
        this.renderHeight = renderHeight;
        lyr = source.Layer;
        objClass = source.Class;
        objSubclass = source.Subclass;
        type = source.GeometryType;
        subType = source.Role;
        id = source.Id;
        appearanceIndex = source.AppearanceIndex;
        polygonLocalPoints = source.Ring;
        MakeLocal(source.Ring);
        foreach (var hole in source.Holes)
            MakeLocal(hole);
        rawPolygon = beveledPolygon = new FlatPolygon(source.Ring, source.Holes);
        rawPolygon.calculateArea();
        if (rawPolygon.signedArea > 0)
            rawPolygon.reverse();
    }

    void MakeLocal(Vector3[] ring)
    {
        for (var i = 0; i < ring.Length; i++)
            ring[i] -= featureCenter;
    }

    public override FeatureType GetFeatureType => FeatureType.GenericPolygon;
    public override Edge[]? GetFeatureEdges() => polygonWorldEdges;

    public Vector3[] PolygonLocalPoints => polygonLocalPoints;
    public PolygonMeshInfo? PolygonMeshInfo => polygonMeshInfo;
    public PolygonMeshInfo? PolygonMeshInfoLOD0 => polygonMeshInfo_LOD0;
    public PolygonMeshInfo? PolygonMeshInfoLOD1 => polygonMeshInfo_LOD1;
    public virtual PolygonMeshInfo? PolygonMeshInfoFlat => polygonMeshInfo_flat;

    public virtual void OffsetPosition(Vector3 offset) { }

    public virtual float ProximityCheck(Vector3 referencePosition) => MeshBounds.SquaredDistanceTo(referencePosition);

    public virtual bool IsInProximity { get; set; }
    public virtual Bounds MeshBounds { get; set; }

    /// <summary>
    /// Computes the box around the outline. A box around the feature's centre would be wrong: the far end of a long lake would disappear
    /// while the player stands beside it.
    /// </summary>
    public virtual void CalculateBounds()
    {
        if (rawPolygon.points.Length == 0)
            return;
        var (low, high) = (rawPolygon.points[0], rawPolygon.points[0]);
        foreach (var point in rawPolygon.points)
            (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        MeshBounds = new Bounds(ToWorld((low + high) / 2), new Vector3(high.X - low.X, 0, high.Y - low.Y));
    }

    public void CalculateArea() => area = rawPolygon.calculateArea();

    public void CalculateEdges()
    {
        polygonWorldEdges = new Edge[rawPolygon.edgeStart.Length];
        for (var i = 0; i < polygonWorldEdges.Length; i++)
            polygonWorldEdges[i] = new Edge(
                ToWorld(rawPolygon.points[rawPolygon.edgeStart[i]]),
                ToWorld(rawPolygon.points[rawPolygon.edgeEnd[i]]));
    }

    Vector3 ToWorld(Vector2 local) => featureCenter + new Vector3(local.X, 0, local.Y);

    /// <summary>
    /// Cuts the corners of each ring. The cut is a share of the ring's mean edge length, limited to the minimum and maximum in metres.
    /// </summary>
    public void BevelFlatPolygon(float bevelPercentage, float bevelMinimum, float bevelMaximum)
    {
        polygonBevel = BevelOf(rawPolygon, bevelPercentage, bevelMinimum, bevelMaximum);
        beveledPolygon = polygonBevel.finalize();
    }

    internal static Bevel BevelOf(FlatPolygon polygon, float percentage, float minimum, float maximum)
    {
        polygon.calculateAccumulatedLengths();
        var lengths = new float[polygon.componentStart.Length];
        for (var i = 0; i < lengths.Length; i++)
            lengths[i] = Math.Clamp(polygon.componentLengths[i] * percentage / polygon.componentCount[i], minimum, maximum);
        return new Bevel(polygon, polygon.componentsToPoints(lengths));
    }

    /// <summary>Whether an edge, relative to the feature's centre, crosses the outline with cut corners.</summary>
    public bool IntersectsAnyBeveledEdge(Edge edge)
    {
        for (var ring = 0; ring < beveledPolygon.componentStart.Length; ring++)
        {
            var corners = beveledPolygon.verticesInComponent(ring).Select(static p => new Vector3(p.X, 0, p.Y)).ToArray();
            for (var i = 0; i < corners.Length; i++)
                if (PolygonExtensions.DoEdgesIntersect(edge, new Edge(corners[i], corners[(i + 1) % corners.Length])))
                    return true;
        }
        return false;
    }

    /// <summary>The points of all rings with cut corners, one ring after the other.</summary>
    protected List<Vector3> BeveledPoints() =>
        [.. Enumerable.Range(0, beveledPolygon.componentStart.Length)
            .SelectMany(beveledPolygon.verticesInComponent)
            .Select(p => new Vector3(p.X, 0, p.Y))];

    /// <summary>
    /// Builds a mesh whose colour changes from black at the outline to white at the inner ring. Returns null if there is no inner ring.
    /// </summary>
    protected PolygonMeshInfo? MeshWithBand(List<Vector3> outline, List<Vector3> inset) => inset.Count == 0 ? null
        : Meshing.CalculatePolygonIntrudedBeveledStraightConnectMeshing(
            outline,
            inset,
            Color.Black,
            Color.White,
            renderHeight,
            featureCenter);

    /// <summary>The points of each hole in scene space.</summary>
    public Vector3[][] GetHoleWorldPoints()
    {
        var holes = new Vector3[Math.Max(rawPolygon.componentStart.Length - 1, 0)][];
        for (var i = 0; i < holes.Length; i++)
            holes[i] = [.. rawPolygon.verticesInComponent(i + 1).Select(ToWorld)];
        return holes;
    }
}
