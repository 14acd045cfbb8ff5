namespace Streethaul.Features;

/// <summary>
/// Builds the meshes of one building. The calculations store lengths in the outline, so they get a copy: other threads may be reading the
/// original.
/// </summary>
static class BuildingMeshes
{
    // ---- the corners of walls are cut, so that they catch the light ----

    const float CutShare = 0.02f; // of the mean wall length
    const float MinCut = 0.1f, MaxCut = 0.25f; // metres

    public static PolygonMeshInfo CreateDetailed(BuildingPolygon building)
    {
        var outline = Copy(building.rawPolygon);
        var bevel = Polygon.BevelOf(outline, CutShare, MinCut, MaxCut);
        return Meshing.CalculateBuildingMeshingWithHoles(outline, building.featureCenter, building.renderHeight,
            building.minRenderHeight, bevel, bevel.finalize());
    }

    public static PolygonMeshInfo CreateSimple(BuildingPolygon building) =>
        Meshing.CalculateBuildingMeshingNoTopFace(Copy(building.rawPolygon), building.featureCenter, building.renderHeight);

    static FlatPolygon Copy(FlatPolygon outline) => new(outline.points, outline.edgeStart, outline.edgeEnd, outline.componentStart);
}
