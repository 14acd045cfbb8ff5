namespace Streethaul.Sim.Hybrid;

/// <summary>On a node that says when somebody reaches it.</summary>
public struct TriggerNodeComponent
{
    /// <summary>Whoever reaches the node goes.</summary>
    public bool DestroyEntity;
}

/// <summary>On such nodes, until baking has looked whether anybody wants to know.</summary>
[BakingOnly]
public struct TriggerNodeValidationTag;
