namespace Streethaul.Sim.CrowdAnim;

/// <summary>An event that the entity's clip raised in this frame.</summary>
public record struct AnimationEventBufferElement(int FunctionHash, float FloatParam, int IntParam);

/// <summary>The time up to which the events of the entity's clip were collected.</summary>
public struct AnimationEventStateComponent
{
    /// <summary>Index in the clips of the skin.</summary>
    public int CurrentClipIndex;

    /// <summary>Seconds into the clip.</summary>
    public float LastCheckTime;

    /// <summary>Whether the clip has just changed. If so, the next check only stores the time.</summary>
    public bool IsFirstFrame;
}
