namespace Streethaul.Sim.Traffic;

/// <summary>On a car of the traffic for which the player chooses the paths and lanes.</summary>
public struct TrafficPlayerControlTag;
