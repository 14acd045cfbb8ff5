namespace Streethaul.Visual;

/// <summary>What a prepared route is built of, as the loading of each is told.</summary>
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

    /// <summary>The small map too.</summary>
    BuildingDecorations,
}

/// <summary>The share of each part that is done, 0 to 1.</summary>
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

    /// <summary>All but the last one, which keeps what the route before has left.</summary>
    public void Reset() => shares.AsSpan(0, (int)FullMapPart.BuildingDecorations).Clear();
}
