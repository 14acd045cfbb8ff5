using System.Numerics;

namespace Streethaul.Visual;

/// <summary>
/// The materials, templates and colours of the city. Visualizers let it configure each new renderer, so that all features of a kind
/// look alike.
/// </summary>
public sealed class VisualizationConfiguration : AssetRecord
{
    /// <summary>Width of the route on the minimap, in metres.</summary>
    const float MinimapRouteWidth = 15;

    static readonly Color gray = new(0.5f, 0.5f, 0.5f);

    public required Material shortBuildingMaterial, mediumBuildingMaterial, highBuildingMaterial;

    /// <summary>For <see cref="BuildingVisualization.CreateExtrudedBuilding"/>; null for the ordinary materials.</summary>
    public Material? debugBuildingMaterial;

    /// <summary>Buildings below this height, in metres, get the material for short ones.</summary>
    public float shortBuildingHeight = 10;

    /// <summary>Higher buildings up to this height, in metres, get the material for medium ones.</summary>
    public float mediumBuildingHeight = 20;

    // ---- colliders in a scene that shows whole tiles ----

    public bool addMeshCollidersToBulding;
    public bool addMeshCollidersToLanduse; // only to industrial land

    // ---- buildings, trees, lamps and signs ----

    /// <summary>Models that replace buildings beside a prepared route; null to keep all buildings as the map draws them.</summary>
    public PremadeBuildingConfiguration? premadeBuildingConfiguration;
    public Color[] premadeBuildingCustomColorVariants = [];

    /// <summary>Metres over which the colours change gradually. If it is 0, neighbouring buildings have unrelated colours.</summary>
    public float premadeBuildingColorNoiseScale = 30;

    /// <summary>By how many variants the colours change at most. If it is 0, neighbouring buildings have unrelated colours.</summary>
    public int premadeBuildingColorNoiseSpread = 2;

    /// <summary>Degrees by which a single tree is turned at most to either side.</summary>
    public float randomAngle = 45;

    /// <summary>By how much the size of a single tree changes at most.</summary>
    public float randomAdditiveScale = 0.15f;

    /// <summary>For lamps and signs: ascending thresholds for a random number from 0 to 1.</summary>
    public float[] road_spawnChances = [0.8f, 1];

    /// <summary>For each of these thresholds, the rotation against the road in degrees.</summary>
    public float[] road_spawnRotations = [0, -90];

    // ---- materials; without one for shores or banks, these are left out ----

    public required Material lakeMaterial, riverMaterial;
    public Material? shoreMaterial, bankMaterial;
    public required Material forestMaterial, grassMaterial, farmlandMaterial, gardenMaterial;
    public required Material residentialLanduseMaterial, industrialLanduseMaterial;
    public required Material roadMaterial, groundMaterial, routeBoundaryMaterial;
    public required Material T_junctionMaterial, X_junctionMaterial, S_junctionMaterial;

    // ---- streets and junctions ----

    /// <summary>A straight piece of street, flat on the ground.</summary>
    public Mesh? streetMesh;

    /// <summary>The round end of a street, flat on the ground.</summary>
    public Mesh? streetEndMesh;
    public required Material streetMaterial;

    /// <summary>Metres of street that one bent piece covers.</summary>
    public int deformationLength;
    public Template deformedRoadTemplate = new("StreetPiece", static _ => { });

    /// <summary>Streets are bent by worker tasks during a frame, and shown in the next one.</summary>
    public Template splineHolderTemplate = new(
        "StreetSpline",
        o => o.Add<Splines.Spline>(s => s.jobStartType = Splines.JobType.LATE_UPDATE));

    public Template? meshJunctionTemplate_Simple; // not needed, because simple junctions have no surface of their own
    public Template? meshJunctionTemplate_T, meshJunctionTemplate_X;

    /// <summary>The objects that are placed on spawn positions. A class without a template isn't shown.</summary>
    public Dictionary<SpawnClass, Template> spawnTemplates = [];

    /// <summary>For classes with several looks. A position always has the same look.</summary>
    public Dictionary<SpawnClass, Template[]> spawnLooks = [];

    public Template[] LooksOf(SpawnClass spawnClass) => spawnLooks.GetValueOrDefault(spawnClass) ?? [spawnTemplates[spawnClass]];

    /// <summary>Returns a copy that places other objects on spawn positions of some classes.</summary>
    public VisualizationConfiguration With(params ReadOnlySpan<(SpawnClass Class, Template[] Looks)> others)
    {
        var copy = (VisualizationConfiguration)MemberwiseClone();
        copy.spawnTemplates = new(spawnTemplates);
        copy.spawnLooks = new(spawnLooks);
        foreach (var (spawnClass, looks) in others)
        {
            copy.spawnTemplates[spawnClass] = looks[0];
            copy.spawnLooks[spawnClass] = looks;
        }
        return copy;
    }

    public required Material minimapMaterial, minimapRoadMaterial, minimapRouteMaterial;
    public Color landcoverColor = gray, waterColor = gray, roadColor = gray, LanduseColor = gray;
    public Color spawnToPickupColor = gray, routeCompletedColor = gray;
    public float minimapRoadWidth = 8;
    public LineMeshSettings minimapRouteMeshSettings = new()
    {
        cornerVertices = 3,
        maxMiterScale = 4,
        fadeDistance = 10,
        cornerFadeAngle = 15,
        cornerStepBackPadding = 1,
        cornerAlpha = 1,
        uvPerUnit = 1,
    };

    public Template
        proceduralMeshObjectTemplate = new("Mesh", o => o.Add<MeshRenderer>()),
        proceduralCollidingObjectTemplate = new("CollidingMesh", o =>
        {
            o.Add<MeshRenderer>();
            o.Add<MeshCollider>();
        }),
        proceduralBoxCollidingObjectTemplate = new("BoxedMesh", o =>
        {
            o.Add<MeshRenderer>();
            o.Add<BoxCollider>();
        }),
        proceduralTextMeshObjectTemplate = new("Text", o => o.Add<WorldText>());

    public void ConfigureBuilding(MeshRenderer renderer, float buildingHeight) => renderer.Material =
        buildingHeight < shortBuildingHeight ? shortBuildingMaterial
        : buildingHeight < mediumBuildingHeight ? mediumBuildingMaterial
        : highBuildingMaterial;

    public void ConfigureBuilding(SceneObject building, MeshRenderer renderer, float buildingHeight)
    {
        ConfigureBuilding(renderer, buildingHeight);
        if (addMeshCollidersToBulding)
            building.Add<MeshCollider>(c => c.Mesh = renderer.Mesh);
    }

    /// <summary>Configures ready-made buildings only. Doors and balconies stay as they are.</summary>
    public void ConfigureBuildingDecoration(SceneObject spawnedObject, PolygonalSpawnPositionFeature feature)
    {
        if (IsPremade(feature.spawnClass))
            ConfigurePremadeBuilding(spawnedObject, feature);
    }

    public void ClearBuildingDecoration(SceneObject spawnedObject, SpawnClass spawnClass)
    {
        if (IsPremade(spawnClass))
            ClearPremadeBuilding(spawnedObject);
    }

    static bool IsPremade(SpawnClass spawnClass) =>
        spawnClass is >= SpawnClass.PremadeBuildingLowSmall and <= SpawnClass.PremadeBuildingHighLarge;

    /// <summary>Without variants a building keeps the colour of its model.</summary>
    public void ConfigurePremadeBuilding(SceneObject spawnedObject, PolygonalSpawnPositionFeature feature)
    {
        if (premadeBuildingCustomColorVariants.Length == 0)
            return;
        var paint = new PropertyBlock();
        paint.SetColor("_CustomColor", premadeBuildingCustomColorVariants[GetPremadeBuildingColorIndex(feature)]);
        foreach (var renderer in spawnedObject.GetInChildren<MeshRenderer>(includeInactive: true))
            renderer.Properties = paint;
    }

    public void ClearPremadeBuilding(SceneObject spawnedObject)
    {
        foreach (var renderer in spawnedObject.GetInChildren<MeshRenderer>(includeInactive: true))
            renderer.Properties = null;
    }

    public int GetPremadeBuildingColorIndex(PolygonalSpawnPositionFeature feature) => ColorVariant.Choose(
        feature.id,
        feature.position,
        premadeBuildingCustomColorVariants.Length,
        premadeBuildingColorNoiseScale,
        premadeBuildingColorNoiseSpread);

    /// <summary>For landcover of an unknown kind.</summary>
    public void ConfigureLandcover(MeshRenderer renderer) => ConfigureForest(renderer);
    public void ConfigureForest(MeshRenderer renderer) => ConfigureFlat(renderer, forestMaterial);
    public void ConfigureGrass(MeshRenderer renderer) => ConfigureFlat(renderer, grassMaterial);
    public void ConfigureFarmland(MeshRenderer renderer) => ConfigureFlat(renderer, farmlandMaterial);
    public void ConfigureGarden(MeshRenderer renderer) => ConfigureFlat(renderer, gardenMaterial);
    public void ConfigureLake(MeshRenderer renderer) => ConfigureFlat(renderer, lakeMaterial);
    public void ConfigureRiver(MeshRenderer renderer) => ConfigureFlat(renderer, riverMaterial);
    public void ConfigureShore(MeshRenderer renderer) => ConfigureFlat(renderer, shoreMaterial!);
    public void ConfigureBank(MeshRenderer renderer) => ConfigureFlat(renderer, bankMaterial!);
    public void ConfigureResidentialLanduse(MeshRenderer renderer) => ConfigureFlat(renderer, residentialLanduseMaterial);
    public void ConfigureGround(MeshRenderer renderer) => ConfigureFlat(renderer, groundMaterial);
    public void ConfigureRoad(MeshRenderer renderer) => ConfigureFlat(renderer, roadMaterial);
    public void ConfigureStreet(MeshRenderer renderer) => ConfigureFlat(renderer, streetMaterial);
    public void ConfigureRouteBoundary(MeshRenderer renderer) => ConfigureFlat(renderer, routeBoundaryMaterial);

    public void ConfigureIndustrialLanduse(MeshRenderer renderer)
    {
        ConfigureFlat(renderer, industrialLanduseMaterial);
        if (addMeshCollidersToLanduse)
            (renderer.Get<MeshCollider>() ?? renderer.Object.Add<MeshCollider>()).Mesh = renderer.Mesh;
    }

    /// <summary>Other types of junctions have no surface of their own.</summary>
    public void ConfigureJunction(MeshRenderer renderer, JunctionType junctionType)
    {
        var material = junctionType switch
        {
            JunctionType.T_Junction => T_junctionMaterial,
            JunctionType.CrossJunction => X_junctionMaterial,
            JunctionType.Simple => S_junctionMaterial,
            _ => null,
        };
        if (material is not null)
            ConfigureFlat(renderer, material);
    }

    /// <summary>PERF: surfaces that lie flat on the ground cast no visible shadow.</summary>
    static void ConfigureFlat(MeshRenderer renderer, Material material)
    {
        renderer.Material = material;
        renderer.CastsShadow = false;
    }

    // ---- minimap ----

    public void ConfigureMinimapRoad(MeshRenderer renderer) => ConfigureOnMinimap(renderer, minimapRoadMaterial);
    public void ConfigureMinimapBuilding(MeshRenderer renderer) => ConfigureMinimapCombinedMeshBuildings(renderer);
    public void ConfigureMinimapCombinedMeshBuildings(MeshRenderer renderer) => ConfigureOnMinimap(renderer, minimapMaterial);

    /// <summary>Water shares the buildings' material, so it needs a colour of its own to look different.</summary>
    public void ConfigureMinimapWater(MeshRenderer renderer)
    {
        ConfigureOnMinimap(renderer, minimapMaterial);
        renderer.Properties = waterProperties ??= Tint(waterColor);
    }

    public void ConfigureMinimapLandcoverCluster(MeshRenderer renderer)
    {
        ConfigureOnMinimap(renderer, minimapMaterial);
        renderer.Properties = Tint(landcoverColor);
    }

    // Layers that belong to a whole tile are faded in.
    public void ConfigureMinimapLandcover(MeshRenderer renderer) => FadeIn(renderer, landcoverColor);
    public void ConfigureMinimapLanduse(MeshRenderer renderer) => FadeIn(renderer, LanduseColor);
    public void ConfigureCombinedMeshMinimapRoad(MeshRenderer renderer) => FadeIn(renderer, roadColor);

    void FadeIn(MeshRenderer renderer, Color color)
    {
        ConfigureOnMinimap(renderer, minimapMaterial);
        renderer.Object.Add<AlphaLerp>(a =>
        {
            a.PropertyBlock = new();
            a.MeshRenderer = renderer;
            a.TargetColor = color;
        }).LerpAlpha();
    }

    public void ConfigureMinimapRoute(MeshRenderer renderer)
    {
        renderer.SortingOrder = 1;
        ConfigureOnMinimap(renderer, minimapRouteMaterial);
    }

    /// <summary>
    /// Draws the route as a line of constant width. With a renderer and a mesh, the line is copied into the mesh, which shows the route.
    /// </summary>
    public void ConfigureMinimapRoute(LineRenderer routeLine, MeshRenderer? routeMeshRenderer, Mesh? bakedMesh)
    {
        routeLine.Width = MinimapRouteWidth;
        if (routeMeshRenderer is null || bakedMesh is null)
        {
            routeLine.Color = spawnToPickupColor;
            routeLine.Material = minimapRouteMaterial;
            routeLine.Rebuild();
            return;
        }
        var turn = routeLine.Transform.World with { Translation = default };
        Ribbon.Fill(bakedMesh, Array.ConvertAll(routeLine.Points, p => Vector3.Transform(p, turn)), routeLine.Width);
        ConfigureOnMinimap(routeMeshRenderer, minimapRouteMaterial);
        routeMeshRenderer.Mesh = bakedMesh;
        routeMeshRenderer.Properties = Tint(spawnToPickupColor);
    }

    PropertyBlock? waterProperties;

    static PropertyBlock Tint(Color color)
    {
        var block = new PropertyBlock();
        block.SetColor("_Color", color);
        return block;
    }

    static void ConfigureOnMinimap(MeshRenderer renderer, Material material)
    {
        renderer.Material = material;
        ConfigureMinimapMeshRenderer(renderer);
    }

    public static void ConfigureMinimapMeshRenderer(MeshRenderer renderer) => renderer.CastsShadow = renderer.ReceivesShadow = false;

    public LineMeshSettings GetMinimapRouteMeshSettings(bool completed) =>
        minimapRouteMeshSettings with { width = MinimapRouteWidth, color = completed ? routeCompletedColor : spawnToPickupColor };
}
