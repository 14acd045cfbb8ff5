namespace Streethaul.Sim.CrowdAnim;

/// <summary>For a model that is animated like the crowd, but isn't a pedestrian.</summary>
public sealed class GPUModelAuthoring : SceneComponent
{
    /// <summary>The clips raise events, if the <see cref="GPUAnimationSettings"/> of the scene allow it.</summary>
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
