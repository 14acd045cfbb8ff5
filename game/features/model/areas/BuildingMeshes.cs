namespace Streethaul.Features;

/// <summary>
/// Builds the meshes of one building. They are built from a copy of the outline, because other threads may be reading it.
/// </summary>
static class BuildingMeshes
{
    /// <summary>The corners of walls are cut a little, so that they reflect light.</summary>
    const float bevelPercentage = 0.02f, bevelAbsoluteMinimum = 0.1f, bevelAbsoluteMaximum = 0.25f;

    public static PolygonMeshInfo CreateDetailed(BuildingPolygon building)
    {
        var outline = Copy(building.rawPolygon);
        var bevel = Polygon.BevelOf(outline, bevelPercentage, bevelAbsoluteMinimum, bevelAbsoluteMaximum);
        return Meshing.CalculateBuildingMeshingWithHoles(outline, building.featureCenter, building.renderHeight,
            building.minRenderHeight, bevel, bevel.finalize());
    }

    public static PolygonMeshInfo CreateSimple(BuildingPolygon building) =>
        Meshing.CalculateBuildingMeshingNoTopFace(Copy(building.rawPolygon), building.featureCenter, building.renderHeight);

    static FlatPolygon Copy(FlatPolygon outline) => new(outline.points, outline.edgeStart, outline.edgeEnd, outline.componentStart);
}
