namespace Streethaul.Sim.Hybrid;

/// <summary>On a node that raises an event when a pedestrian or car reaches it.</summary>
public struct TriggerNodeComponent
{
    /// <summary>Whether a pedestrian or car that reaches the node is removed.</summary>
    public bool DestroyEntity;
}

/// <summary>On trigger nodes, until baking has checked whether trigger events are switched on.</summary>
[BakingOnly]
public struct TriggerNodeValidationTag;
