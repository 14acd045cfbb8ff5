namespace Streethaul.Sim.CrowdAnim;

/// <summary>Enabled while the entity plays a sequence of clips from an animator graph.</summary>
public struct HasAnimTransitionTag;

/// <summary>The entity's position in the graph. To start, set an entry node and enable <see cref="HasAnimTransitionTag"/>.</summary>
public struct AnimationTransitionData
{
    /// <summary>Whether the clip of the current node has been started.</summary>
    public bool IsInitialized;
    public Entity CurrentAnimationState;
    public Entity CurrentTransitionState;
    public Entity NextAnimationState;

    /// <summary>Number of nodes passed since the start.</summary>
    public int StateIndex;

    public readonly bool HasNextState => NextAnimationState != Entity.Null;
    public readonly bool HasTransitionState => CurrentTransitionState != Entity.Null;
}
