namespace Streethaul.Sim.Traffic;

/// <summary>On every carriage of a train.</summary>
public struct TrainTag;
