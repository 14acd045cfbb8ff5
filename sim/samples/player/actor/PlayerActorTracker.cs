using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Knows which scene object stands for the player, and tells everybody when it becomes another one.</summary>
public sealed class PlayerActorTracker : SceneComponent
{
    SceneObject? actor;
    IHybridEntityRef? playerHybridEntityRef;

    /// <summary>Gets the new one, or null.</summary>
    public event Action<SceneObject?> OnSwitchActor = static _ => { };

    public SceneObject? Actor
    {
        get => actor.Exists() ? actor : null;
        set
        {
            var chosen = value.Exists() ? value : null;
            if (chosen == Actor)
                return;
            actor = chosen;
            playerHybridEntityRef = chosen?.Get<IHybridEntityRef>();
            OnSwitchActor(chosen);
        }
    }

    public Entity PlayerEntity => playerHybridEntityRef?.RelatedEntity ?? Entity.Null;
}
