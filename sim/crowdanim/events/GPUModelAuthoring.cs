namespace Streethaul.Sim.CrowdAnim;

/// <summary>On a model that is animated as the crowd is, but belongs to no pedestrian.</summary>
public sealed class GPUModelAuthoring : SceneComponent
{
    /// <summary>Its clips raise their events, in a scene whose <see cref="GPUAnimationSettings"/> allow that.</summary>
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
