/*
 * Turns trigger and item settings authored in a scene into components of entities. Each authoring
 * component only holds settings, which its baker copies to the entity from GetEntity. Both bakers
 * end in a TriggerComponent, so items are started in the same way as other triggers.
 */
namespace Streethaul.Sim.Samples.Level;

public abstract class TriggerAuthoringBase : SceneComponent
{
    public TriggerType triggerType = TriggerType.None;
    public TriggerInteractType triggerInteract = TriggerInteractType.Manual;
    public bool availablebyDefault;
    public bool hasScene;
    public string? sceneName;
}

/// <summary>A place in the scene that triggers an action when the player enters it.</summary>
public sealed class TriggerAuthoring : TriggerAuthoringBase
{
    public const float DefaultTriggerSize = 2.5f; // metres

    /// <summary>Adds a collider for the trigger, unless the object has one.</summary>
    public void AddPhysicsShape()
    {
        // A collider that is already there keeps its shape and size. Only a new box gets the
        // default size.
        var shape = Get<Collider>() ?? Object.Add<BoxCollider>(static box => box.Size = new Vector3(DefaultTriggerSize));
        shape.IsTrigger = true;
    }
}

sealed class TriggerAuthoringBaker : Baker<TriggerAuthoring>
{
    protected override void Bake(TriggerAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent(entity, new TriggerComponent
        {
            InteractType = authored.triggerInteract,
            TriggerType = authored.triggerType,
            IsClosed = !authored.availablebyDefault,
            AvailableByDefault = authored.availablebyDefault,
        });
        // The scene name is added only if the flag is set and the name isn't empty. triggerType
        // has no part in this, so a LoadScene trigger can lack LoadSceneDataComponent.
        if (authored.hasScene && !string.IsNullOrEmpty(authored.sceneName))
            AddComponent(entity, new LoadSceneDataComponent { SceneName = authored.sceneName });
    }
}

/// <summary>An item that the player can take.</summary>
public sealed class ItemAuthoring : SceneComponent
{
    public ItemType itemType = ItemType.Default;
    public TriggerType triggerType = TriggerType.Item;
    public TriggerInteractType interactType = TriggerInteractType.Manual;
}

sealed class ItemAuthoringBaker : Baker<ItemAuthoring>
{
    protected override void Bake(ItemAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent(entity, new ItemComponent { ItemType = authored.itemType });
        AddComponent<ItemTakenTag>(entity);
        // The tag is there from the start but disabled, because only a taken item may have it
        // enabled.
        SetComponentEnabled<ItemTakenTag>(entity, false);
        PoolEntityUtils.AddPoolComponents(Entities, entity, EntityWorldType.PureEntity); // needed to remove the item when it is taken
        // IsClosed keeps its default of false, which matches AvailableByDefault: an item is open
        // from the start.
        AddComponent(entity, new TriggerComponent
        {
            InteractType = authored.interactType,
            TriggerType = authored.triggerType,
            AvailableByDefault = true,
        });
    }
}
