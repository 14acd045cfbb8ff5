using System.Numerics;

namespace Streethaul.Features;

/// <summary>An area whose border band follows its straight skeleton: water and what grows on the ground.</summary>
public abstract class InsetPolygon : Polygon, MeshedObject
{
    static readonly Color outerRingColor = Color.Black, innerRingColor = Color.White;

    /// <summary>Only until the mesh is made: it is thousands of small objects.</summary>
    public StraightSkeleton? intrusion;
    public FlatPolygon? intrudedPolygon;

    protected InsetPolygon(MapArea source, float renderHeight, SoftBorder border) : base(source, renderHeight)
    {
        BevelFlatPolygon(border.BevelPercentage, border.BevelMinimum, border.BevelMaximum);
        CalculateEdges();
        CalculateArea();
        if (border.Intrude)
            CalculateIntrusionNew(border.IntrusionFactor);
        CalculateBounds();
    }

    /// <summary>Shows the area; set and cleared by the visualization.</summary>
    public ProceduralMeshObject? MeshObject { get; set; }

    /// <summary>Outwards and inwards are the same to it.</summary>
    public void CalculateIntrusionNew(float intrusionFactor)
    {
        intrusion = new StraightSkeleton(beveledPolygon, MathF.Abs(intrusionFactor));
        intrudedPolygon = intrusion.finalize();
    }

    /// <summary>The mesh with the border band, or the flat one where there is none.</summary>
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
