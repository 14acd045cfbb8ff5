using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Base of areas that the map describes by their use, such as industry. They are drawn beneath everything else on the ground.
/// </summary>
public abstract class LandusePolygon : Polygon, MeshedObject
{
    public readonly List<Vector3> beveledPoints;

    /// <summary>The outline moved inwards. Empty if the area is too narrow.</summary>
    public List<Vector3> intrudedPoints = [];

    protected LandusePolygon(MapArea source, float renderHeight, SoftBorder border) : base(source, renderHeight)
    {
        BevelFlatPolygon(border.CutShare, border.MinCut, border.MaxCut);
        beveledPoints = BeveledPoints();
        CalculateEdges();
        CalculateArea();
        if (border.HasStrip)
            intrudedPoints = BisectorInset.Calculate(beveledPoints, border.InnerRingOffset, border.MaxCornerOffset);
        CalculateBounds();
        polygonMeshInfo_flat = Meshing.CalculatePolygonFlatMeshing(polygonLocalPoints, featureCenter);
        polygonMeshInfo = MeshWithBand(beveledPoints, intrudedPoints) is { success: true } mesh ? mesh : polygonMeshInfo_flat;
    }

    /// <summary>The scene object that shows the area. The visualization sets it.</summary>
    public ProceduralMeshObject? MeshObject { get; set; }
}

public sealed class IndustrialLandusePolygon(MapArea source, float renderHeight, SoftBorder border)
    : LandusePolygon(source, renderHeight, border)
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<IndustrialLandusePolygon>();
}

public sealed class ResidentialLandusePolygon(MapArea source, float renderHeight, SoftBorder border)
    : LandusePolygon(source, renderHeight, border)
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<ResidentialLandusePolygon>();
}
