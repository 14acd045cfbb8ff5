/*
 * Prepares fields, forests and grassland for display, with all geometry computed during
 * construction. The base constructors run first and supply the outline relative to the feature's
 * centre; the shared constructor then scatters plant positions over it and builds the meshes. The
 * three sealed classes pass their arguments on unchanged and differ only in their type and the
 * feature slots made for it.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Base of areas of plants: a surface, and the positions of its trees and bushes.</summary>
public abstract class LandcoverPolygon : InsetPolygon
{
    /// <summary>Positions of plants, relative to the feature's centre. They are at least the sampling radius apart.</summary>
    public readonly List<Vector3> polygonSpawnPoints;

    protected LandcoverPolygon(MapArea source, float renderHeight, float poissonSamplingRadius, SoftBorder border)
        : base(source, renderHeight, border)
    {
        // Samples the inset polygon if there is one, which keeps plants off the border strip, and
        // otherwise the whole outline with cut corners.
        polygonSpawnPoints = PolygonSampling.GeneratePointsWithNoise(poissonSamplingRadius, intrudedPolygon ?? beveledPolygon);
        // Both properties hold the same mesh object, so changing its arrays through one also
        // changes the other.
        polygonMeshInfo_flat = polygonMeshInfo_LOD1 = Meshing.CalculatePolygonFlatMeshing(polygonLocalPoints, featureCenter);
        // Needs the flat mesh from the step before. The result can be that same object, a case
        // WaterPolygon tests for, and then all three properties share it.
        polygonMeshInfo_LOD0 = MeshWithBorder(polygonMeshInfo_flat, colorByInsetDistance: true);
    }
}

public sealed class FarmlandPolygon(MapArea source, float renderHeight, float poissonSamplingRadius, SoftBorder border)
    : LandcoverPolygon(source, renderHeight, poissonSamplingRadius, border)
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<FarmlandPolygon>(),
        HighlightSlot = FeatureSlot.Of<FarmlandPolygon>("Highlight+"),
        WithinBoundsSlot = FeatureSlot.Of<FarmlandPolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<FarmlandPolygon>("OutOfBounds");
}

public sealed class ForestPolygon(MapArea source, float renderHeight, float poissonSamplingRadius, SoftBorder border)
    : LandcoverPolygon(source, renderHeight, poissonSamplingRadius, border)
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<ForestPolygon>(),
        HighlightSlot = FeatureSlot.Of<ForestPolygon>("Highlight"),
        WithinBoundsSlot = FeatureSlot.Of<ForestPolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<ForestPolygon>("OutOfBounds");
}

public sealed class GrassPolygon(MapArea source, float renderHeight, float poissonSamplingRadius, SoftBorder border)
    : LandcoverPolygon(source, renderHeight, poissonSamplingRadius, border)
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<GrassPolygon>(),
        HighlightSlot = FeatureSlot.Of<GrassPolygon>("Highlight"),
        WithinBoundsSlot = FeatureSlot.Of<GrassPolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<GrassPolygon>("OutOfBounds");
}
