namespace Streethaul.Sim.CrowdAnim;

// Every node of an animator graph is an entity.

public struct AnimNodeEntityData
{
    public int AnimHash;
}

public struct TransitionNodeEntityData
{
    public float TransitionDuration; // seconds
    public AnimationTransitionType AnimationTransitionType;
}

/// <summary>Leads to the next clip's node, by way of a transition's node or directly.</summary>
public record struct AnimConnectedNode(Entity NextState, Entity TransitionState);

/// <summary>On the node with which a sequence begins.</summary>
public struct AnimNodeEntryEntityData
{
    public int ActivateTriggerHash;
}
