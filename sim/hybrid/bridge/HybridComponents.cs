namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Base of all records that add components to the entity of a <see cref="HybridEntityRuntimeAuthoring"/>. They implement
/// <see cref="IRuntimeEntityComponentSetProvider"/>, and <see cref="IRuntimeInitEntity"/> to fill in the data.
/// </summary>
public abstract class HybridComponentBase : AssetRecord;

/// <summary>Enables or disables all components of its scene object that need an entity.</summary>
public sealed class HybridComponentRootBehaviour : SceneComponent
{
    IHybridComponent[] hybridComponents = [];

    protected override void Wake() => hybridComponents = [.. Object.Components.OfType<IHybridComponent>()];

    public void SwitchComponentState(bool isEnabled)
    {
        foreach (var component in hybridComponents)
            component.Enabled = isEnabled;
    }

    public void DisableComponents() => SwitchComponentState(false);
}

/// <summary>Links a collider to the entity of the object to which the collider belongs.</summary>
public sealed class ColliderLink : SceneComponent
{
    public SceneObject? Parent { get; set; }
    public IHybridEntityRef? HybridEntityRef { get; set; }

    /// <summary>Finds the entity to which a collider belongs, directly or through its scene object. Scenery has none.</summary>
    public static Entity EntityOf(Collider collider)
    {
        var owner = EntityLink.Of(collider);
        if (owner != Entity.Null)
            return owner;
        var reference = collider.Object.Get<ColliderLink>()?.HybridEntityRef
            ?? collider.Object.Get<IHybridEntityRef>()
            ?? collider.Body?.Object.Get<IHybridEntityRef>();
        return reference?.RelatedEntity ?? Entity.Null;
    }
}
