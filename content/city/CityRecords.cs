using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Settings of the map's city: its looks, its objects, and how fast it is built around the truck.</summary>
public static class CityRecords
{
    /// <summary>
    /// Distance up to which the city is shown, in metres round a point 50 m ahead of the truck. It must reach into the
    /// fog behind the truck too, because a sharp turn or the camera that looks back brings that part into view at once.
    /// </summary>
    const float ShownDistance = 285;

    public static readonly VisualizationConfiguration Look = new()
    {
        Name = "City",
        shortBuildingMaterial = CityMaterials.ShortBuilding,
        mediumBuildingMaterial = CityMaterials.MediumBuilding,
        highBuildingMaterial = CityMaterials.HighBuilding,
        lakeMaterial = CityMaterials.Lake,
        riverMaterial = CityMaterials.River,
        shoreMaterial = CityMaterials.Shore,
        bankMaterial = CityMaterials.Plain,
        forestMaterial = CityMaterials.Forest,
        grassMaterial = CityMaterials.Grass,
        farmlandMaterial = CityMaterials.Farmland,
        gardenMaterial = CityMaterials.Garden,
        residentialLanduseMaterial = CityMaterials.ResidentialLanduse,
        industrialLanduseMaterial = CityMaterials.IndustrialLanduse,
        roadMaterial = CityMaterials.Road,
        streetMaterial = CityMaterials.Street,
        streetMesh = StreetPieces.Straight,
        streetEndMesh = StreetPieces.End,
        groundMaterial = CityMaterials.Ground,
        routeBoundaryMaterial = CityMaterials.RouteBoundary,
        T_junctionMaterial = CityMaterials.Road,
        X_junctionMaterial = CityMaterials.Road,
        S_junctionMaterial = CityMaterials.Road,
        meshJunctionTemplate_T = CityTemplates.JunctionT,
        meshJunctionTemplate_X = CityTemplates.JunctionCross,
        proceduralCollidingObjectTemplate = CityTemplates.Solid,
        proceduralTextMeshObjectTemplate = CityTemplates.StreetName,
        deformedRoadTemplate = CityTemplates.StreetPiece,
        premadeBuildingCustomColorVariants = CityMaterials.WallColors,
        deformationLength = (int)StreetPieces.Length,
        minimapMaterial = MinimapMaterials.Area,
        minimapRoadMaterial = MinimapMaterials.Road,
        minimapRouteMaterial = MinimapMaterials.Route,
        waterColor = MinimapMaterials.WaterColor,
        landcoverColor = MinimapMaterials.LandcoverColor,
        spawnToPickupColor = MinimapMaterials.RouteColor,
        routeCompletedColor = MinimapMaterials.CompletedColor,
        spawnTemplates =
        {
            [SpawnClass.RoadSign] = CityTemplates.RoadSign,
            [SpawnClass.Sidelamp] = CityTemplates.LampPosts[0],
            [SpawnClass.Barrier] = CityTemplates.Barrier,
            [SpawnClass.BarrierEnd] = CityTemplates.BarrierEnd,
            [SpawnClass.SoundProofBarrier] = CityTemplates.SoundProofBarrier,
            [SpawnClass.SoundProofBarrierEnd] = CityTemplates.SoundProofBarrierEnd,
            [SpawnClass.MotorwayPavement] = CityTemplates.Pavement,
            [SpawnClass.MotorwayPavementEnd] = CityTemplates.Pavement,
            [SpawnClass.RoadPavement] = CityTemplates.Pavement,
            [SpawnClass.RoadPavementEnd] = CityTemplates.Pavement,
            [SpawnClass.BirchTree] = CityTemplates.BirchTrees[0],
            [SpawnClass.BirchTreeBunch] = CityTemplates.BirchTreeBunch,
            [SpawnClass.PineTree] = CityTemplates.PineTree,
            [SpawnClass.PineTreeBunch] = CityTemplates.PineTreeBunch,
            [SpawnClass.GardenFence] = CityTemplates.GardenFence,
            [SpawnClass.BusStop] = CityTemplates.BusStop,
            [SpawnClass.TrafficLight] = CityTemplates.TrafficLight,
            [SpawnClass.BuildingEntrance] = CityTemplates.BuildingEntrance,
            [SpawnClass.SimpleBalcony] = CityTemplates.Balcony,
            [SpawnClass.BridgeRailing] = CityTemplates.BridgeRailing,
            [SpawnClass.BridgePier] = CityTemplates.BridgePier,
            [SpawnClass.QuayRailing] = CityTemplates.QuayRailing,
        },
        spawnLooks = { [SpawnClass.Sidelamp] = CityTemplates.LampPosts, [SpawnClass.BirchTree] = CityTemplates.BirchTrees },
    };

    /// <summary>
    /// The chances of a list are rising thresholds: an object is chosen if a random number from 0 to 1 lies between its threshold and the
    /// one before it. The built-in cities have few green areas, so most trees stand along streets. The values that end in "PerFrame" are so
    /// high that all objects near the truck are checked within two seconds. Otherwise a truck at 90 km/h would drive past objects that
    /// aren't shown yet.
    /// </summary>
    public static readonly TileConfiguration Tiles = new()
    {
        Name = "City",
        roadSpawnClasses = [SpawnClass.Sidelamp, SpawnClass.BirchTree, SpawnClass.PineTree, SpawnClass.RoadSign],
        roadSideSpawnChances = [0.74f, 0.88f, 0.91f, 0.97f],
        roadSideSpawnRotations = [0, 0, 0, -90],
        extendedRoadSpawnClasses = [SpawnClass.BusStop], extendedRoadSideSpawnChances = [0.15f], extendedRoadSideSpawnRotations = [0],
        motorwaySpawnClass = [SpawnClass.RoadSign], motorwaySpawnChances = [0.3f], motorwaySpawnRotations = [-90],
        motorwayBarrierSpawnChances = [1], motorwayBarrierSpawnRotations = [0],
        grassSpawnClasses = [SpawnClass.BirchTree, SpawnClass.BirchTreeBunch, SpawnClass.PineTree],
        grassSpawnChances = [0.35f, 0.50f, 0.60f], grassSpawnRotations = [0, 0, 0],
        forestSpawnClasses = [SpawnClass.BirchTree, SpawnClass.BirchTreeBunch, SpawnClass.PineTree, SpawnClass.PineTreeBunch],
        forestSpawnChances = [0.25f, 0.45f, 0.75f, 0.95f], forestSpawnRotations = [0, 0, 0, 0],
        yardSpawnClasses = [SpawnClass.BirchTree, SpawnClass.BirchTreeBunch, SpawnClass.PineTree], yardSpawnChances = [0.35f, 0.65f, 0.74f],
        farmlandSpawnClasses = [SpawnClass.BirchTree], farmlandSpawnChances = [0.05f], farmlandSpawnRotations = [0],
        roadDistance = ShownDistance, junctionDistance = ShownDistance, roadSideObjectsDistance = ShownDistance,
        landcoverDistance = ShownDistance,
        lakeDistance = ShownDistance, riverDistance = ShownDistance, buildingDecorationsDistance = 200,
        buildingsPerFrame = 400, roadsPerFrame = 120, junctionsPerFrame = 100, roadSideObjectsPerFrame = 900,
        landcoverSpawnsPerFrame = 300, buildingDecorationsPerFrame = 400, roadNamesPerFrame = 120, minimapRoadsPerFrame = 200,
    };
}
