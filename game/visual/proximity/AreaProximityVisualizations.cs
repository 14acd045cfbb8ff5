/*
 * Turns flat map areas into scene objects through a MeshDisplay. Build asks SurfaceOf for the mesh
 * info, shows it at the feature's centre and lets the configure delegate set up the renderer.
 * Landcover overrides SurfaceOf to choose between two meshes by level of detail, while water
 * extends Show and Hide with a shore and a bank that are stored on the feature. The concrete
 * classes only pick the configure method for their kind.
 */
namespace Streethaul.Visual;

/// <summary>
/// Shows areas that lie flat on the ground. Each kind needs a class of its own, even if it differs only in its material, because the
/// feature slot that a visualizer shows is looked up by its class.
/// </summary>
public abstract class AreaProximityVisualization<T>(
    float distanceSquared,
    int perFrame,
    MeshDisplay display,
    Action<MeshRenderer> configure)
    : MeshProximityVisualization<T>(distanceSquared, perFrame, display) where T : Polygon, MeshedObject
{
    protected virtual PolygonMeshInfo? SurfaceOf(T feature) => feature.polygonMeshInfo;

    protected override ProceduralMeshObject? Build(T feature)
    {
        var shown = Display.Show(SurfaceOf(feature), feature.featureCenter);
        // Display.Show may give no object. The null is then passed on, and there is no renderer to
        // configure.
        if (shown is not null)
            configure(shown.meshRenderer);
        return shown;
    }
}

/// <summary>Shows landcover, such as grass and forests. Near areas have a soft border.</summary>
public abstract class LandcoverProximityVisualization(
    float distanceSquared,
    int perFrame,
    MeshDisplay display,
    float lod0Squared,
    Action<MeshRenderer> configure)
    : AreaProximityVisualization<LandcoverPolygon>(distanceSquared, perFrame, display, configure)
{
    /// <summary>
    /// This single threshold separates level 0 from level 1. Distances are squared, so the fallback
    /// of a tenth isn't a tenth of the way: with a distanceSquared of 1,000,000 (1000 units),
    /// levels change at 100,000, which is about 316 units.
    /// </summary>
    protected override float[] LodDistancesSquared { get; } = [lod0Squared > 0 ? lod0Squared : 0.1f * distanceSquared];

    /// <summary>
    /// The level is read when the mesh is built, so a feature must be built again before a new
    /// level can be seen.
    /// </summary>
    protected override PolygonMeshInfo? SurfaceOf(LandcoverPolygon feature) =>
        feature.CurrentLodLevel == 0 ? feature.polygonMeshInfo_LOD0 : feature.polygonMeshInfo_LOD1;
}

public class FarmlandProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display, float lod0Squared = 0)
    : LandcoverProximityVisualization(distanceSquared, perFrame, display, lod0Squared, display.Configuration.ConfigureFarmland);

public class GrassProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display, float lod0Squared = 0)
    : LandcoverProximityVisualization(distanceSquared, perFrame, display, lod0Squared, display.Configuration.ConfigureGrass);

public class ForestProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display, float lod0Squared = 0)
    : LandcoverProximityVisualization(distanceSquared, perFrame, display, lod0Squared, display.Configuration.ConfigureForest);

public class GardenProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display, float lod0Squared = 0)
    : LandcoverProximityVisualization(distanceSquared, perFrame, display, lod0Squared, display.Configuration.ConfigureGarden);

/// <summary>Shows an area of water together with its shore and its banks.</summary>
public abstract class WaterProximityVisualization(
    float distanceSquared,
    int perFrame,
    MeshDisplay display,
    Action<MeshRenderer> configure)
    : AreaProximityVisualization<WaterPolygon>(distanceSquared, perFrame, display, configure)
{
    /// <summary>
    /// The copy differs from the display of the water only in its name, and uses the same
    /// configuration.
    /// </summary>
    readonly MeshDisplay shores = display with { Name = "Shore" };

    protected override bool Show(WaterPolygon feature)
    {
        // Without a water surface, no shore or bank is built either. Hide isn't called for a
        // feature that was never shown, so nothing would return them.
        if (!base.Show(feature))
            return false;
        if (shores.Configuration.shoreMaterial is not null)
            feature.ShoreObject = shores.Show(feature.ShoreMesh, feature.featureCenter);
        if (shores.Configuration.bankMaterial is not null)
            feature.BankObject = shores.Show(feature.BankMesh, feature.featureCenter);
        // Still null if the material is missing or the display gave no object, so each piece is
        // checked by itself.
        if (feature.ShoreObject is { } shore)
            shores.Configuration.ConfigureShore(shore.meshRenderer);
        if (feature.BankObject is { } bank)
            shores.Configuration.ConfigureBank(bank.meshRenderer);
        return true;
    }

    protected override bool Hide(WaterPolygon feature)
    {
        if (feature.ShoreObject is { } shore)
            shores.Return(shore);
        if (feature.BankObject is { } bank)
            shores.Return(bank);
        // Forgets the returned pieces. Otherwise, a later Show that skips one would leave the old
        // reference, and the next Hide would return that object again.
        feature.ShoreObject = feature.BankObject = null;
        return base.Hide(feature);
    }
}

public class LakeProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : WaterProximityVisualization(distanceSquared, perFrame, display, display.Configuration.ConfigureLake);

public class RiverProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : WaterProximityVisualization(distanceSquared, perFrame, display, display.Configuration.ConfigureRiver);
