using System.Numerics;

namespace Streethaul.Features;

/// <summary>Base of water and land cover, whose meshes have a strip along the border that is built with a straight skeleton.</summary>
public abstract class InsetPolygon : Polygon, MeshedObject
{
    static readonly Color outerRingColor = Color.Black, innerRingColor = Color.White;

    /// <summary>Null after the mesh was built, because a skeleton consists of thousands of small objects.</summary>
    public StraightSkeleton? intrusion;
    public FlatPolygon? intrudedPolygon;

    protected InsetPolygon(MapArea source, float renderHeight, SoftBorder border) : base(source, renderHeight)
    {
        BevelFlatPolygon(border.CutShare, border.MinCut, border.MaxCut);
        CalculateEdges();
        CalculateArea();
        if (border.HasStrip)
            CalculateIntrusionNew(border.InnerRingOffset);
        CalculateBounds();
    }

    /// <summary>The scene object that shows the area. The visualization sets it.</summary>
    public ProceduralMeshObject? MeshObject { get; set; }

    /// <summary>Moves the outline inwards. The sign of <paramref name="intrusionFactor"/> doesn't matter.</summary>
    public void CalculateIntrusionNew(float intrusionFactor)
    {
        intrusion = new StraightSkeleton(beveledPolygon, MathF.Abs(intrusionFactor));
        intrudedPolygon = intrusion.finalize();
    }

    /// <summary>Builds the mesh with the strip along the border. Returns the flat mesh if that isn't possible.</summary>
    protected PolygonMeshInfo MeshWithBorder(PolygonMeshInfo flat, bool colorByInsetDistance)
    {
        if (intrusion is null)
            return flat;
        var mesh = Meshing.CalculatePolygonFlatIntrudedWithHolesMeshing(intrusion, outerRingColor, innerRingColor, renderHeight,
            featureCenter, colorByInsetDistance);
        intrusion = null;
        polygonBevel = null;
        return mesh.success ? mesh : flat;
    }
}
