namespace Streethaul.Tiles;

/// <summary>
/// Which objects are placed beside roads and on land cover, up to which distance each kind of feature is shown, and how many are checked in
/// a frame. Chances are ascending thresholds: with 0.2 and 0.5, the second class is picked in 3 of 10 draws.
/// </summary>
public sealed class TileConfiguration : AssetRecord
{
    // ---- what is placed: the classes of objects, their chances, and their rotation about the vertical axis in degrees ----

    public SpawnClass[] roadSpawnClasses = [], extendedRoadSpawnClasses = [], motorwaySpawnClass = [];
    public float[] roadSideSpawnChances = [], extendedRoadSideSpawnChances = [], motorwaySpawnChances = [];
    public float[] roadSideSpawnRotations = [], extendedRoadSideSpawnRotations = [], motorwaySpawnRotations = [];
    public float[] motorwayBarrierSpawnChances = [], motorwayBarrierSpawnRotations = [];

    public SpawnClass[] grassSpawnClasses = [], farmlandSpawnClasses = [], forestSpawnClasses = [];
    public float[] grassSpawnChances = [], farmlandSpawnChances = [], forestSpawnChances = [];
    public float[] grassSpawnRotations = [], farmlandSpawnRotations = [], forestSpawnRotations = [];

    /// <summary>What is placed near houses and streets, where the map has no data about yards.</summary>
    public SpawnClass[] yardSpawnClasses = [];
    public float[] yardSpawnChances = [];

    /// <summary>The most by which a plant on land cover is turned at random to either side, in degrees.</summary>
    public float randomYAngle = 45;
    public float randomAdditiveScale = 0.15f;

    // ---- distances from the player up to which features are shown, in metres ----

    public float buildingDistance = 300, buildingLOD0Distance = 150, buildingDecorationsDistance = 150;
    public float roadDistance = 250, junctionDistance = 250, roadSideObjectsDistance = 250, roadNameDistance = 100;
    public float landcoverDistance = 250, landuseDistance = 200, lakeDistance = 250, riverDistance = 250, groundDistance = 250;
    public float routeBoundaryDistance = 250;
    public float minimapWaterDistance = 250, minimapLandcoverDistance = 250, minimapRoadDistance = 1000;

    // ---- how many features of each kind are checked in one frame, to be shown or hidden ----

    public int buildingsPerFrame = 100, buildingDecorationsPerFrame = 100;
    public int roadsPerFrame = 30, junctionsPerFrame = 25, roadSideObjectsPerFrame = 150, roadNamesPerFrame = 30;
    public int landcoversPerFrame = 10, landusesPerFrame = 10, lakesPerFrame = 10, riversPerFrame = 10, groundsPerFrame = 10;
    public int landcoverSpawnsPerFrame = 50, routeBoundariesPerFrame = 10;
    public int minimapWatersPerFrame = 10, minimapLandcoversPerFrame = 5, minimapRoadsPerFrame = 50;

    /// <summary>How many cells each side of <see cref="NeighborGrid"/> has.</summary>
    public int tileSubdivisions = 8;

    // The distances and numbers above, scaled by the player's graphics quality: higher quality shows features from farther away.
    public float BuildingDistance => Reach(buildingDistance);
    public float BuildingLOD0Distance => Reach(buildingLOD0Distance);
    public float BuildingDecorationsDistance => Reach(buildingDecorationsDistance);
    public float RoadDistance => Reach(roadDistance);
    public float JunctionDistance => Reach(junctionDistance);
    public float RoadSideObjectsDistance => Reach(roadSideObjectsDistance);
    public float RoadNameDistance => Reach(roadNameDistance);
    public float LandcoverDistance => Reach(landcoverDistance);
    public float LanduseDistance => Reach(landuseDistance);
    public float LakeDistance => Reach(lakeDistance);
    public float RiverDistance => Reach(riverDistance);
    public float GroundDistance => Reach(groundDistance);
    public float RouteBoundaryDistance => Reach(routeBoundaryDistance);

    public int BuildingsPerFrame => Count(buildingsPerFrame);
    public int BuildingDecorationsPerFrame => Count(buildingDecorationsPerFrame);
    public int RoadsPerFrame => Count(roadsPerFrame);
    public int JunctionsPerFrame => Count(junctionsPerFrame);
    public int RoadSideObjectsPerFrame => Count(roadSideObjectsPerFrame);
    public int RoadNamesPerFrame => Count(roadNamesPerFrame);
    public int LandcoversPerFrame => Count(landcoversPerFrame);
    public int LandusesPerFrame => Count(landusesPerFrame);
    public int LakesPerFrame => Count(lakesPerFrame);
    public int RiversPerFrame => Count(riversPerFrame);
    public int GroundsPerFrame => Count(groundsPerFrame);
    public int LandcoverSpawnsPerFrame => Count(landcoverSpawnsPerFrame);
    public int RouteBoundariesPerFrame => Count(routeBoundariesPerFrame);

    static int CurrentLevel => Host.Current is { } host ? GraphicsSettings.Of(host).Quality : 0;

    public static float Reach(float distance) => CurrentLevel switch
    {
        1 => distance * 1.25f,
        2 => distance * 1.5f,
        3 => distance * 2,
        _ => distance,
    };

    public static int Count(int count) => CurrentLevel switch
    {
        2 => (int)(count * 1.25f),
        3 => (int)(count * 1.5f),
        _ => count,
    };
}
