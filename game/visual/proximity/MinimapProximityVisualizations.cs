/*
 * Puts merged tile shapes and single streets on the minimap layer at small fixed heights. For the
 * merged shapes, the first entry into range builds a mesh object and stores it in the cluster;
 * later entries and exits only switch its renderer. Subclasses supply the height and the renderer
 * setup. Single streets take another path: their class only builds a ribbon, and its base class
 * stores that ribbon in the feature and returns it to the pools.
 */
using System.Diagnostics;
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>
/// Base of the visualizers that show merged shapes on the minimap. Once built, a shape is only hidden and shown until its tile is removed.
/// </summary>
public abstract class MinimapClusterVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display)
    : MemoryVisualizingProximityProcessor<MeshCluster>(processDistanceSquared, objectsProcessedPerFrame)
{
    protected MeshDisplay Display => display;

    /// <summary>Height in metres. Of two overlapping shapes, the map shows the higher one.</summary>
    protected virtual float Height => 0;

    protected abstract void Configure(MeshRenderer renderer);

    /// <summary>
    /// A stored shape means the arrays were already converted, so coming back into range costs one
    /// flag instead of a new build.
    /// </summary>
    protected override void ProcessObjectEnter(MeshCluster feature)
    {
        if (feature.ProceduralMeshObject is { } built)
            built.meshRenderer.IsVisible = true;
        else
            VisualizeFeature(feature);
    }

    /// <summary>
    /// A cluster can leave range while it still waits in the enter queue. Exits are processed
    /// first, so nothing may have been built yet, and the null case is skipped.
    /// </summary>
    protected override void ProcessObjectExit(MeshCluster feature)
    {
        if (feature.ProceduralMeshObject is { } built)
            built.meshRenderer.IsVisible = false;
    }

    /// <summary>
    /// The object is placed at x = 0 and z = 0 with only a height, so the vertices themselves must
    /// carry the cluster's horizontal position.
    /// </summary>
    protected override bool Show(MeshCluster feature)
    {
        var mesh = display.MeshPool.Get();
        mesh.Positions = feature.vertices;
        mesh.Triangles = Array.ConvertAll(feature.indices, i => (int)i);
        mesh.Colors = Array.ConvertAll(feature.colors, Color.FromBytes);
        mesh.Bounds = feature.MeshBounds;
        mesh.Changed();
        var shown = display.Show(mesh, new(0, Height, 0));
        shown.meshTransform.Object.Layer = Layers.Minimap;
        Configure(shown.meshRenderer);
        feature.ProceduralMeshObject = shown;
        return true;
    }

    /// <summary>
    /// Needs a built shape. Clearing the field makes the next entry build anew instead of switching
    /// on an object that is already back in the pool.
    /// </summary>
    protected override bool Hide(MeshCluster feature)
    {
        display.Return(feature.ProceduralMeshObject!);
        feature.ProceduralMeshObject = null;
        return true;
    }
}

public sealed class MinimapBuildingsProximityVisualization(
    float processDistanceSquared,
    int objectsProcessedPerFrame,
    MeshDisplay display)
    : MinimapClusterVisualization(processDistanceSquared, objectsProcessedPerFrame, display)
{
    protected override void Configure(MeshRenderer renderer) => Display.Configuration.ConfigureMinimapCombinedMeshBuildings(renderer);
}

public sealed class MinimapWaterProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display)
    : MinimapClusterVisualization(processDistanceSquared, objectsProcessedPerFrame, display)
{
    /// <summary>
    /// Above the 0.1 of streets and landcover and the default 0 of buildings, so water covers them
    /// where they overlap.
    /// </summary>
    protected override float Height => 0.15f;

    /// <summary>
    /// Times only real builds, since re-entry doesn't come through here. Whole milliseconds are
    /// logged, so a build of 0.8 ms appears as 0.
    /// </summary>
    protected override bool Show(MeshCluster feature)
    {
        var watch = Stopwatch.StartNew();
        var isShown = base.Show(feature);
        Log.Info($"[MinimapWater] Viz cluster took {watch.ElapsedMilliseconds} milliseconds");
        return isShown;
    }

    protected override void Configure(MeshRenderer renderer) => Display.Configuration.ConfigureMinimapWater(renderer);
}

/// <summary>Shows all streets of a tile at once, for a prepared route.</summary>
public sealed class MinimapRoadClusters(MeshDisplay display) : MinimapClusterVisualization(0, 0, display)
{
    /// <summary>
    /// The limits of 0 passed to the base let no cluster count as near, because a squared distance
    /// must be below the limit and can't be negative.
    /// </summary>
    protected override float Height => 0.1f;

    protected override void Configure(MeshRenderer renderer) => Display.Configuration.ConfigureMinimapRoad(renderer);
}

/// <summary>Shows parks and forests beside a prepared route.</summary>
public sealed class MinimapLandcoverClusters(MeshDisplay display) : MinimapClusterVisualization(0, 0, display)
{
    protected override float Height => 0.1f;

    protected override void Configure(MeshRenderer renderer) => Display.Configuration.ConfigureMinimapLandcoverCluster(renderer);
}

/// <summary>Shows streets on the minimap, all with the same width.</summary>
public sealed class MinimapRoadProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display)
    : MeshProximityVisualization<SimpleBakedRoadLine>(processDistanceSquared, objectsProcessedPerFrame, display)
{
    const float Width = 14;
    static readonly Vector3 roadYOffset = new(0, 0.1f, 0);

    /// <summary>
    /// The object stands at the centroid, so the points act as offsets from it, unlike the vertices
    /// of the merged shapes.
    /// </summary>
    protected override ProceduralMeshObject? Build(SimpleBakedRoadLine feature)
    {
        var mesh = Display.MeshPool.Get();
        Ribbon.Fill(mesh, feature.points, Width);
        var shown = Display.Show(mesh, feature.centroid + roadYOffset);
        shown.meshTransform.Object.Layer = Layers.Minimap;
        Display.Configuration.ConfigureMinimapRoad(shown.meshRenderer);
        return shown;
    }
}
