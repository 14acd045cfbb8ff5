/*
 * Gives an entity that is created at run time the same TriggerComponent that baking would.
 * GetComponentSet names the component types and Initialize fills them from the fields, so the
 * entity must have that set before Initialize is called.
 */
namespace Streethaul.Sim.Samples.Level;

/// <summary>Like <see cref="TriggerAuthoring"/>, but for scene objects that create their entities while the city runs.</summary>
public sealed class TriggerRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public TriggerType triggerType = TriggerType.None;
    public TriggerInteractType triggerInteract = TriggerInteractType.Manual;
    public bool availablebyDefault;
    public bool hasScene;
    public string? sceneName;

    public ComponentType[] GetComponentSet() => [ComponentType.Of<TriggerComponent>(), ComponentType.Of<LoadSceneDataComponent>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<TriggerComponent>(entity) = new TriggerComponent
        {
            InteractType = triggerInteract,
            TriggerType = triggerType,
            IsClosed = !availablebyDefault,
            AvailableByDefault = availablebyDefault,
        };
        // The component is in the set even if no scene is named, so its presence doesn't mean that
        // there is a scene to load.
        entityManager.Write<LoadSceneDataComponent>(entity) = new LoadSceneDataComponent { SceneName = sceneName ?? "" };
    }
}
