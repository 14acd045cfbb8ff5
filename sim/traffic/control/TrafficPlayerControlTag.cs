namespace Streethaul.Sim.Traffic;

/// <summary>On a traffic car that the player steers.</summary>
public struct TrafficPlayerControlTag;
