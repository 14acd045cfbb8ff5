namespace Streethaul.Visual;

public sealed class GroundProximityVisualization(float distanceSquared, int perFrame, FeatureMeshPlace place)
    : AreaProximityVisualization<GroundPolygon>(distanceSquared, perFrame, place, place.Configuration.ConfigureGround);

public sealed class IndustrialProximityVisualization(float distanceSquared, int perFrame, FeatureMeshPlace place)
    : AreaProximityVisualization<LandusePolygon>(distanceSquared, perFrame, place, place.Configuration.ConfigureIndustrialLanduse);

public sealed class ResidentialProximityVisualization(float distanceSquared, int perFrame, FeatureMeshPlace place)
    : AreaProximityVisualization<LandusePolygon>(distanceSquared, perFrame, place, place.Configuration.ConfigureResidentialLanduse);
