/*
 * Binds the shared area visualizer to a polygon type and to the configuration method for it.
 * Industrial and residential areas are both LandusePolygon, so only the method passed to the base
 * tells them apart.
 */
namespace Streethaul.Visual;

public sealed class GroundProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : AreaProximityVisualization<GroundPolygon>(distanceSquared, perFrame, display, display.Configuration.ConfigureGround);

public sealed class IndustrialProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : AreaProximityVisualization<LandusePolygon>(distanceSquared, perFrame, display, display.Configuration.ConfigureIndustrialLanduse);

public sealed class ResidentialProximityVisualization(float distanceSquared, int perFrame, MeshDisplay display)
    : AreaProximityVisualization<LandusePolygon>(distanceSquared, perFrame, display, display.Configuration.ConfigureResidentialLanduse);
