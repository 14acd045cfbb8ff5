namespace Streethaul.Visual;

public class SplineRoadProximityVisualization;
