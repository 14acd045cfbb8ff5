/*
 * Declares classes without bodies, so that here only their identity counts: the setup of a
 * prepared route passes typeof(RoadSideProximityVisualization) to PostSlotOf to find a slot.
 * Merging two of these classes would leave such a lookup unable to tell them apart.
 */
namespace Streethaul.Visual;

// The visualizers of the streamed city, each known to the tile routines by its type.

public class BuildingProximityVisualization;
public class MinimapBuildingsProximityVisualization;
public class RoadProximityVisualization;
public class SplineRoadProximityVisualization;
public class MotorwayProximityVisualization;
public class JunctionProximityVisualization;
public class JunctionMeshProximityVisualization;
public class RoadNamesProximityVisualization;
public class MinimapRoadProximityVisualization;
public class GrassProximityVisualization;
public class ForestProximityVisualization;
public class FarmlandProximityVisualization;
public class GardenProximityVisualization;
public class MinimapWaterProximityVisualization;
public class LakeProximityVisualization;
public class RiverProximityVisualization;
public class RoadSideProximityVisualization;
public class LandcoverSpawnsProximityVisualization;
public class BuildingDecorationsProximityVisualization;
