namespace Streethaul.Sim.Hybrid;

/// <summary>Enabled on a pedestrian or car that has just reached a trigger node, until the node's event is raised.</summary>
public struct TriggerNodeTag;
