namespace Streethaul.Sim.Pedestrians;

/// <summary>On the pedestrian nodes of a stop. Enabled while a vehicle stands there, for whose doors people queue.</summary>
public struct NodeProcessWaitQueueTag;
