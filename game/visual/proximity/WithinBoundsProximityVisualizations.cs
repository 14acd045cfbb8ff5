namespace Streethaul.Visual;

// Tiles of a prepared route have separate slots for features beside the route, and for all others inside its boundary. These visualizers
// show the others.

/// <summary>Buildings inside the boundary always have colliders, because the truck can get to all of them.</summary>
public sealed class BuildingWithinBoundsProximityVisualization(float distanceSquared, float lod0Squared, int perFrame,
    MyMeshPool meshPool, MyProceduralCollisionObjectPool objectPool, Transform parent, VisualizationConfiguration configuration)
    : BuildingProximityVisualization(distanceSquared, lod0Squared, perFrame, meshPool, objectPool, parent, configuration)
{
    protected override float[] LodDistancesSquared => [];
}

public sealed class FarmlandWithinBoundsProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : FarmlandProximityVisualization(distanceSquared, perFrame, display);

public sealed class GrassWithinBoundsProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : GrassProximityVisualization(distanceSquared, perFrame, display);

public sealed class ForestWithinBoundsProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : ForestProximityVisualization(distanceSquared, perFrame, display);

public sealed class GardenWithinBoundsProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : GardenProximityVisualization(distanceSquared, perFrame, display);

public sealed class LakeWithinBoundsProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : LakeProximityVisualization(distanceSquared, perFrame, display);

public sealed class RiverWithinBoundsProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : RiverProximityVisualization(distanceSquared, perFrame, display);
