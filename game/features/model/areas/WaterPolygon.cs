namespace Streethaul.Features;

/// <summary>A lake, a river or the sea.</summary>
public abstract class WaterPolygon : InsetPolygon
{
    protected WaterPolygon(MapArea source, float renderHeight, SoftBorder border) : base(source, renderHeight, border)
    {
        polygonMeshInfo_flat = Meshing.CalculatePolygonFlatMeshing(polygonLocalPoints, featureCenter);
        var bevel = polygonBevel!;
        polygonMeshInfo = MeshWithBorder(polygonMeshInfo_flat, colorByInsetDistance: false);
        if (polygonMeshInfo != polygonMeshInfo_flat)
        {
            Shore.RestoreCutCorners(polygonMeshInfo, bevel);
            polygonMeshInfo_LOD0 = polygonMeshInfo;
        }
        Shore.RemoveShallowsAtTileBorder(this, MathF.Abs(border.InnerRingOffset));
        Banks.StoreWaterDepth(this);
        ShoreMesh = Shore.CreateMesh(this);
    }

    public PolygonMeshInfo ShoreMesh { get; }

    /// <summary>The slopes down to the water. A processing step sets it when all water of the tile is known.</summary>
    public PolygonMeshInfo? BankMesh { get; internal set; }

    /// <summary>The scene objects that show the two meshes. The visualization sets them.</summary>
    public ProceduralMeshObject? ShoreObject { get; set; }
    public ProceduralMeshObject? BankObject { get; set; }

    /// <summary>Builds a surface with a simpler border, like that of land use, which takes less time.</summary>
    public PolygonMeshInfo CalculateMeshingInfo(SoftBorder border)
    {
        var outline = BeveledPoints();
        var mesh = MeshWithBand(outline, BisectorInset.Calculate(outline, border.InnerRingOffset, border.MaxCornerOffset));
        return mesh is { success: true } ? mesh : polygonMeshInfo_flat!;
    }
}

public sealed class LakePolygon(MapArea source, float renderHeight, SoftBorder border) : WaterPolygon(source, renderHeight, border)
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<LakePolygon>(),
        HighlightSlot = FeatureSlot.Of<LakePolygon>("Highlight"),
        WithinBoundsSlot = FeatureSlot.Of<LakePolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<LakePolygon>("OutOfBounds");
}

public sealed class RiverPolygon(MapArea source, float renderHeight, SoftBorder border) : WaterPolygon(source, renderHeight, border)
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<RiverPolygon>(),
        HighlightSlot = FeatureSlot.Of<RiverPolygon>("Highlight"),
        WithinBoundsSlot = FeatureSlot.Of<RiverPolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<RiverPolygon>("OutOfBounds");
}
