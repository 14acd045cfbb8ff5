namespace Streethaul.Sim.Traffic;

/// <summary>On a car inside an area such as a car park, from its first node to the exit.</summary>
public struct TrafficAreaAlignedTag;
