namespace Streethaul.Sim.CrowdAnim;

/// <summary>Enabled while the entity walks through an animator graph: a few clips, one after the other.</summary>
public struct HasAnimTransitionTag;

/// <summary>The entity's place in the graph. To start, name an entry node and enable <see cref="HasAnimTransitionTag"/>.</summary>
public struct AnimationTransitionData
{
    /// <summary>The current node has been entered.</summary>
    public bool IsInitialized;
    public Entity CurrentAnimationState;
    public Entity CurrentTransitionState;
    public Entity NextAnimationState;

    /// <summary>Nodes passed since the start.</summary>
    public int StateIndex;

    public readonly bool HasNextState => NextAnimationState != Entity.Null;
    public readonly bool HasTransitionState => CurrentTransitionState != Entity.Null;
}
