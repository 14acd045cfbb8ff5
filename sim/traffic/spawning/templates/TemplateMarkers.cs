namespace Streethaul.Sim.Traffic;

// What a template says of itself, for its conversion.

/// <summary>The scene object consists of several that have to be taken apart before they go into their pools.</summary>
public struct HybridLinkedEntityTag;

/// <summary>The vehicle never drives round anything.</summary>
public struct TrafficAvoidanceIgnoreTag;
