using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Stores which scene object the player controls, and raises an event when it changes.</summary>
public sealed class PlayerActorTracker : SceneComponent
{
    SceneObject? actor;
    IHybridEntityRef? playerHybridEntityRef;

    /// <summary>Raised with the new object, or with null.</summary>
    public event Action<SceneObject?> OnSwitchActor = static _ => { };

    public SceneObject? Actor
    {
        get => actor.Exists() ? actor : null;
        set
        {
            var newActor = value.Exists() ? value : null;
            if (newActor == Actor)
                return;
            actor = newActor;
            playerHybridEntityRef = newActor?.Get<IHybridEntityRef>();
            OnSwitchActor(newActor);
        }
    }

    public Entity PlayerEntity => playerHybridEntityRef?.RelatedEntity ?? Entity.Null;
}
