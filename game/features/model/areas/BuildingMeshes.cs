namespace Streethaul.Features;

/// <summary>
/// Builds the meshes of one building. The calculations store lengths in the outline, so they get a copy: other threads may be reading the
/// original.
/// </summary>
static class BuildingMeshes
{
    /// <summary>
    /// The corners of walls are cut, so that they catch the light. The cut is a share of the mean wall length, with a minimum and a maximum
    /// in metres.
    /// </summary>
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
