namespace Streethaul.Sim.Roads;

/// <summary>One piece of an authored road network: a crossroad or a stretch of road, with its nodes and paths below it.</summary>
public sealed class RoadSegment : SceneComponent;
