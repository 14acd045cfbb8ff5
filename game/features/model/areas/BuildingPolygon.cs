using System.Numerics;

namespace Streethaul.Features;

/// <summary>A building: its footprint and, from far and near, its walls.</summary>
public sealed class BuildingPolygon : Polygon
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<BuildingPolygon>(),
        HighlightSlot = FeatureSlot.Of<BuildingPolygon>("Highlight"),
        HighlightUnreplacedSlot = FeatureSlot.Of<BuildingPolygon>("HighlightUnreplaced"),
        HighlightReplacedSlot = FeatureSlot.Of<BuildingPolygon>("HighlightReplaced"),
        WithinBoundsSlot = FeatureSlot.Of<BuildingPolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<BuildingPolygon>("OutOfBounds");

    const float FloorHeight = 3;

    /// <summary>Corners are cut a little, so that they catch the light.</summary>
    const float bevelPercentage = 0.02f, bevelAbsoluteMinimum = 0.1f, bevelAbsoluteMaximum = 0.25f;

    /// <summary>The visualizers pass marked buildings over.</summary>
    public bool ExitMarked;

    /// <summary>What the truck bumps into; set and cleared by the visualization.</summary>
    public ProceduralCollisionObject? ProceduralMeshObject;

    /// <summary>The middles of ready-made buildings along the walls, where they look to, and the ids of their kinds.</summary>
    public Vector3[] packedArchetypesPositions = [], packedArchetypeDirections = [];
    public long[] packedArchetypeTypes = [];

    public BuildingPolygon(MapArea source, float renderHeight, float minRenderHeight, string colorString) : base(source, renderHeight)
    {
        (this.colorString, this.minRenderHeight) = (colorString, minRenderHeight);
        if (Color.TryHex(colorString, out var parsed)) color = parsed;
        SnapHeight();
        BevelFlatPolygon(bevelPercentage, bevelAbsoluteMinimum, bevelAbsoluteMaximum);
        CalculateEdges();
        CalculateBounds();
        polygonMeshInfo_flat = Meshing.CalculatePolygonFlatMeshing(polygonLocalPoints, featureCenter);
        polygonMeshInfo_LOD0 = Meshing.CalculateBuildingMeshingWithHoles(rawPolygon, featureCenter, this.renderHeight, minRenderHeight, polygonBevel!, beveledPolygon);
        polygonMeshInfo_LOD1 = Meshing.CalculateBuildingMeshingNoTopFace(rawPolygon, featureCenter, this.renderHeight);

        // PERF: a city has thousands of buildings, and what only led to their meshes would keep the garbage collector busy.
        (polygonBevel, beveledPolygon) = (null, rawPolygon);
        rawPolygon.ForgetDerived();
    }

    /// <summary>Up to whole floors, so that no row of windows is cut.</summary>
    public void SnapHeight()
    {
        var surplus = renderHeight % FloorHeight;
        if (surplus != 0) renderHeight += FloorHeight - surplus;
    }

    public void CalculateSkylineArchetypes(List<BuildingArchetype> archetypes)
    {
        var packing = new SkylinePacking(featureWorldPoints, archetypes);
        foreach (ref readonly var wall in polygonWorldEdges.AsSpan()) packing.Pack(wall);
        (packedArchetypesPositions, packedArchetypeDirections, packedArchetypeTypes) = ([.. packing.Positions], [.. packing.Directions], [.. packing.Types]);
    }
}
