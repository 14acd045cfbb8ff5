namespace Streethaul.Sim.Traffic;

// These tags on a template control its conversion.

/// <summary>The scene object consists of several objects that have to be joined again before it is returned to its pool.</summary>
public struct HybridLinkedEntityTag;

/// <summary>The vehicle never drives round obstacles, and never backs up for others.</summary>
public struct TrafficAvoidanceIgnoreTag;
