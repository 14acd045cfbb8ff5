namespace Streethaul.Sim.CrowdAnim;

public enum AnimationSwitchType
{
    Blend = 0,
    Immediate = 1,
}

/// <summary>What crowd skins can do, and how they change from clip to clip.</summary>
public sealed record GPUAnimationSettings
{
    /// <summary>Clips raise their events.</summary>
    public bool AnimationEvents { get; init; }

    /// <summary>Scene objects can follow a bone.</summary>
    public bool RuntimeAttachments { get; init; }
    public AnimationSwitchType AnimationSwitchType { get; init; } = AnimationSwitchType.Blend;
    public float BlendDuration { get; init; } = 0.2f; // seconds
}

public struct GPUAnimationSettingsReference
{
    public GPUAnimationSettings Config;
}
