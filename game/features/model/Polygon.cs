using System.Numerics;

namespace Streethaul.Features;

/// <summary>Base of every area of a tile: outlines relative to their own centre, and the meshes built from them on the worker task.</summary>
public abstract class Polygon : Feature, IProximityActor, ILODActor, IFlatMeshInfo
{
    public string type, subType, lyr, objClass;
    public string? objSubclass;
    public string colorString = "#FFFFFF";
    public Color color = Color.White;
    public float renderHeight, minRenderHeight;
    public int appearanceIndex;
    public float area;

    public PolygonMeshInfo? polygonMeshInfo_flat, polygonMeshInfo, polygonMeshInfo_LOD1, polygonMeshInfo_LOD0;
    public Edge[] polygonWorldEdges = [];
    public FlatPolygon rawPolygon = new();

    /// <summary>The outer ring relative to the feature's centre.</summary>
    public readonly Vector3[] polygonLocalPoints;

    /// <summary>The rings come in scene space; their arrays are made local in place and belong to the polygon afterwards.</summary>
    protected Polygon(float renderHeight, string lyr, string objClass, string? objSubclass, Vector3[][] holes, Vector3[] polygonLocalPoints,
        string type, string subType, long id, int appearanceIndex, Vector3 tileCenter) : base(polygonLocalPoints, null, tileCenter)
    {
        (this.renderHeight, this.lyr, this.objClass, this.objSubclass) = (renderHeight, lyr, objClass, objSubclass);
        (this.type, this.subType, this.id, this.appearanceIndex) = (type, subType, id, appearanceIndex);
        this.polygonLocalPoints = polygonLocalPoints;
        MakeLocal(polygonLocalPoints);
        foreach (var hole in holes) MakeLocal(hole);
    }

    void MakeLocal(Vector3[] ring)
    {
        for (var i = 0; i < ring.Length; i++) ring[i] -= featureCenter;
    }

    public Vector3[] PolygonLocalPoints => polygonLocalPoints;
    public PolygonMeshInfo? PolygonMeshInfo => polygonMeshInfo;
    public PolygonMeshInfo? PolygonMeshInfoLOD0 => polygonMeshInfo_LOD0;
    public PolygonMeshInfo? PolygonMeshInfoLOD1 => polygonMeshInfo_LOD1;
    public virtual PolygonMeshInfo? PolygonMeshInfoFlat => polygonMeshInfo_flat;

    public override Edge[] GetFeatureEdges() => polygonWorldEdges;

    public virtual void OffsetPosition(Vector3 offset) { }

    public virtual float ProximityCheck(Vector3 referencePosition) =>
        Vector3.DistanceSquared(referencePosition, MeshBounds.ClosestPoint(referencePosition));

    public virtual void CalculateBounds()
    {
        var bounds = Bounds.Around(polygonLocalPoints);
        MeshBounds = new Bounds(featureCenter, bounds.Size.OnGround());
    }

    public virtual bool IsInProximity { get; set; }
    public virtual Bounds MeshBounds { get; set; }
}
