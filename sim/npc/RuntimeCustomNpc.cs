using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Npc;

/// <summary>Marks the entity template of characters placed by hand.</summary>
public struct CustomRuntimeNpcTemplateTag;

/// <summary>
/// A character that a scene has placed by hand. On request it walks among the city's pedestrians, and stops again. While this component is
/// enabled, the character can have one entity in the city.
/// </summary>
public sealed class RuntimeCustomNpc : SceneComponent, IPlacedByScene
{
    NpcHybridEntityRef? entityRef;
    Animator? animator;
    Query templates = null!;
    Entity entity;
    bool isActivated;

    /// <summary>
    /// Whether the entity is created as soon as the city has a template for it, and again if the city has removed it, for example because
    /// it was far away. Otherwise, other code has to call <see cref="RegisterEntity"/> or <see cref="ActivateNpc"/>.
    /// </summary>
    public bool autoCreateEntity = true;

    /// <summary>Whether the character walks among the city's pedestrians.</summary>
    public bool Activated => isActivated && EntityManager.Exists(entity);

    EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    bool HasFallen => EntityManager.TryRead(entity, out RagdollComponent fall) && fall.Activated;

    protected override void Wake()
    {
        animator = Get<Animator>();
        entityRef = Get<NpcHybridEntityRef>();
        if (entityRef is null)
            Log.Error($"RuntimeCustomNpc. {Object.Name} component NpcHybridEntityRef is missing");
        templates = EntityManager.Query().Present<CustomRuntimeNpcTemplateTag, EntityTemplate>().WithTemplates();
    }

    protected override void TurnedOn() => EachFrame();

    protected override void EachFrame()
    {
        if (autoCreateEntity && !EntityManager.Exists(entity) && !templates.IsEmpty)
            RegisterEntity();
    }

    protected override void TurnedOff() => UnregisterEntity();

    public void RegisterEntity()
    {
        if (entityRef is null || EntityManager.Exists(entity))
            return;
        isActivated = false;
        // The character may have been walking or lying on the ground when its last entity was removed.
        Get<PedestrianRagdoll>()?.SwitchActiveState(false);
        Stand();
        entity = EntityManager.Instantiate(templates.First());
        var seed = XorShift.DrawSeed(Host.Random);
        Change(commands =>
        {
            PedestrianInitUtils.InitSettings(
                EntityManager.Singleton<PedestrianSettingsReference>().Config,
                commands,
                entity,
                new XorShift(seed));
            // The object follows the entity as soon as the character walks. An entity without a place would take it to the scene's origin.
            var place = LocalTransform.At(Transform.Position, Transform.Rotation);
            commands.Set(entity, place);
            commands.Set(entity, new LocalToWorld { Value = place.ToMatrix() });
            HybridEntityUtils.SetEntity(commands, Object, entity, enableTransform: true);
        });
        Leader.HandOver(EntityManager, entity, SceneLeader.Instance);
        entityRef.Initialize(entity, EntityManager);
    }

    /// <summary>Removes the entity. The character can be registered again.</summary>
    public void UnregisterEntity()
    {
        entityRef?.DestroyEntity();
        // If the reference was disabled before this component, it has already dropped the entity.
        if (EntityManager.Exists(entity))
            PoolEntityUtils.DestroyEntity(EntityManager, entity);
        entity = Entity.Null;
        isActivated = false;
    }

    public void ActivateNpc()
    {
        if (Activated)
            return;
        RegisterEntity();
        if (!EntityManager.Exists(entity))
            return;
        var node = NodeHashMapSystem.GetClosestNode(Transform.Position, out var place, iterateAllOnFail: true);
        Change(commands =>
        {
            commands.Set(entity, new AnimatorRef { Value = animator });
            commands.SetEnabled<AnimatorRef>(entity, true);
            commands.Set(entity, LocalTransform.At(Transform.Position, Transform.Rotation));
            commands.Set(entity, DestinationAt(node, place));
            commands.Set(entity, new NextStateComponent(ActionState.MovingToNextTargetPoint));
            // While the character lies on the ground, the entity follows the hips of the object. If the object also followed the entity,
            // each would push the other away.
            commands.SetEnabled<CopyTransformToSceneObject>(entity, !HasFallen);
            commands.SetEnabled<CullStateComponent>(entity, true);
            commands.SetEnabled<CustomRuntimeNpcTag>(entity, false);
            commands.Remove<CopyTransformFromSceneObject>(entity);
        });
        SceneLeader.Instance.LetGo(EntityManager, entity);
        isActivated = true;
    }

    public void DeactivateNpc()
    {
        if (!Activated)
            return;
        Leader.HandOver(EntityManager, entity, SceneLeader.Instance);
        Change(commands =>
        {
            commands.Set(entity, default(AnimatorRef));
            commands.SetEnabled<AnimatorRef>(entity, false);
            commands.SetEnabled<CopyTransformToSceneObject>(entity, false);
            commands.SetEnabled<CullStateComponent>(entity, false);
            commands.SetEnabled<CustomRuntimeNpcTag>(entity, true);
            commands.Add<CopyTransformFromSceneObject>(entity);
            commands.Set(entity, default(StateComponent));
            commands.Set(entity, default(NextStateComponent));
        });
        isActivated = false;
        Stand();
    }

    /// <summary>Plays the idle animation. The character may have been sitting or talking when the city stopped animating it.</summary>
    void Stand()
    {
        if (animator is null || !EntityManager.TryGetSingleton(out AnimatorDataProviderSystem.Singleton? states))
            return;
        foreach (var state in Enum.GetValues<AnimationState>())
            states!.ExitAnimation(animator, state);
        states!.PlayAnimation(animator, AnimationState.Idle);
    }

    /// <summary>
    /// Returns a destination at the node. Its previous node is a neighbour, to which the character goes if the node is full. If the node
    /// removes pedestrians, as the door of a house does, he goes to the neighbour at once.
    /// </summary>
    DestinationComponent DestinationAt(Entity node, Vector3 place)
    {
        var next = EntityManager.TryRead<DynamicBuffer<NodeConnectionDataElement>>(node, out var links) && links.Length > 0
            ? links[0].ConnectedEntity
            : node;
        var destination = new DestinationComponent
        {
            Value = place,
            DestinationNode = node,
            PreviousDestination = EntityManager.TryRead(next, out LocalTransform neighbour) ? neighbour.Position : place,
            PreviuosDestinationNode = next,
        };
        return EntityManager.TryRead(node, out NodeSettingsComponent settings) && settings.RemovesPedestrians
            ? destination.SwapBack()
            : destination;
    }

    void Change(Action<EntityCommandBuffer> record)
    {
        var commands = new EntityCommandBuffer(EntityManager);
        record(commands);
        commands.Playback();
    }
}
