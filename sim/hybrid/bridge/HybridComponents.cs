namespace Streethaul.Sim.Hybrid;

/// <summary>Adds components and their data to the entity of a scene object that makes its own.</summary>
public abstract class HybridComponentBase : AssetRecord;

/// <summary>Switches all parts of its scene object that need a living entity.</summary>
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

/// <summary>Leads from a collider to the entity of the object that it belongs to.</summary>
public sealed class ColliderLink : SceneComponent
{
    public SceneObject? Parent { get; set; }
    public IHybridEntityRef? HybridEntityRef { get; set; }

    /// <summary>
    /// Whose collider this is: that of an entity with a body of its own, or of a scene object that stands for one. None for scenery.
    /// </summary>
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
