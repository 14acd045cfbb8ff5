namespace Streethaul.Sim.CrowdAnim;

/// <summary>For a model that is animated like the crowd, but isn't a pedestrian.</summary>
public sealed class GPUModelAuthoring : SceneComponent
{
    /// <summary>Whether the clips raise events. The scene's <see cref="GPUAnimationSettings"/> must allow it, too.</summary>
    public bool animationEvents = true;
}

sealed class GPUModelBaker : Baker<GPUModelAuthoring>
{
    protected override void Bake(GPUModelAuthoring authored)
    {
        var entity = GetEntity();
        if (!authored.animationEvents)
            return;
        AddComponent<AnimationEventStateComponent>(entity);
        AddBuffer<AnimationEventBufferElement>(entity);
    }
}
