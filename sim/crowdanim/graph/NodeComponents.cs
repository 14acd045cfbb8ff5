namespace Streethaul.Sim.CrowdAnim;

// Each node of an animator graph is an entity.

public struct AnimNodeEntityData
{
    public int AnimHash;
}

public struct TransitionNodeEntityData
{
    public float TransitionDuration; // seconds
    public AnimationTransitionType AnimationTransitionType;
}

/// <summary>A link to the node of the next clip, directly or through a transition's node.</summary>
public record struct AnimConnectedNode(Entity NextState, Entity TransitionState);

/// <summary>Marks the first node of a sequence.</summary>
public struct AnimNodeEntryEntityData
{
    public int ActivateTriggerHash;
}
