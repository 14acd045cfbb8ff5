namespace Streethaul.Visual;

/// <summary>The parts of a prepared route whose progress is reported separately while they are being built.</summary>
enum FullMapPart
{
    Buildings,
    Ground,
    Bridges,
    SplineRoads,
    Lakes,
    Rivers,
    Farmland,
    Grass,
    Forest,
    Gardens,
    RouteBoundary,
    JunctionMeshes,
    RoadNames,
    RoadSide,
    LandcoverSpawns,

    /// <summary>Includes the minimap.</summary>
    BuildingDecorations,
}

/// <summary>The finished share of each part, from 0 to 1.</summary>
sealed class FullMapProgress
{
    readonly float[] shares = new float[Enum.GetValues<FullMapPart>().Length];

    public float this[FullMapPart part] { get => shares[(int)part]; set => shares[(int)part] = value; }

    public static FullMapPart PartOf(IFullMapVisualization visualizer) => visualizer switch
    {
        FullMapBuildingVisualization => FullMapPart.Buildings,
        FullMapGroundVisualization => FullMapPart.Ground,
        FullMapBridgeVisualization => FullMapPart.Bridges,
        FullMapSplineRoadVisualization => FullMapPart.SplineRoads,
        FullMapLakeVisualization => FullMapPart.Lakes,
        FullMapRiverVisualization => FullMapPart.Rivers,
        FullMapFarmlandVisualization => FullMapPart.Farmland,
        FullMapGrassVisualization => FullMapPart.Grass,
        FullMapForestVisualization => FullMapPart.Forest,
        FullMapGardenVisualization => FullMapPart.Gardens,
        FullMapRouteBoundaryVisualization => FullMapPart.RouteBoundary,
        FullMapJunctionMeshVisualization => FullMapPart.JunctionMeshes,
        FullMapRoadNamesVisualization => FullMapPart.RoadNames,
        FullMapRoadSideVisualization => FullMapPart.RoadSide,
        FullMapLandcoverSpawnsVisualization => FullMapPart.LandcoverSpawns,
        _ => FullMapPart.BuildingDecorations,
    };

    /// <summary>Resets all parts but the last one, which keeps the progress of the previous route.</summary>
    public void Reset() => shares.AsSpan(0, (int)FullMapPart.BuildingDecorations).Clear();
}
