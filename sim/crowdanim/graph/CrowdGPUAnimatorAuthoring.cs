/*
 * Bakes every layer of the animator container into linked entities, which the crowd's sequences
 * are played from. Bake starts at each layer's entry node, and AddNode and Connect call each other
 * to follow the links, so nodes that can't be reached from an entry node get no entity.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Adds the animator graph of a scene's crowd.</summary>
public sealed class CrowdGPUAnimatorAuthoring : SceneComponent
{
    public AnimatorDataContainer? animatorContainer;

    public bool AnimatorIsAvailable => animatorContainer is not null;
    public AnimatorDataContainer? AnimatorContainer => animatorContainer;
}

sealed class CrowdGPUAnimatorBaker : Baker<CrowdGPUAnimatorAuthoring>
{
    /// <summary>
    /// Gives each node one entity, even if several links or layers lead to it. It is valid for one
    /// Bake, which clears it at the end.
    /// </summary>
    readonly Dictionary<NodeData, Entity> createdEntitiesCache = [];

    protected override void Bake(CrowdGPUAnimatorAuthoring authored)
    {
        if (authored.animatorContainer is not { } container)
        {
            Log.Error("CrowdGPUAnimatorBaker. AnimatorContainer is null");
            return;
        }
        for (var i = 0; i < container.LayerCount; i++)
        {
            if (container.GetLayerData(i) is not { } layer)
                Log.Error($"PedestrianBakedAnimatorBaker layer index {i} is null");
            else if (layer.EntryNode is not { } entry)
                Log.Error($"PedestrianBakedAnimatorBaker layer index {i}. Entry node is null");
            else
                AddComponent(AddNode(entry), new AnimNodeEntryEntityData { ActivateTriggerHash = layer.ActivateTriggerHash });
        }
        createdEntitiesCache.Clear();
    }

    Entity AddNode(NodeData? node)
    {
        if (node is null)
            return Entity.Null;
        if (createdEntitiesCache.TryGetValue(node, out var entity))
            return entity;
        // The entity is cached before its links are followed. If A leads to B and B back to A, the
        // second call for A finds it here, and the recursion ends.
        createdEntitiesCache[node] = entity = CreateAdditionalEntity();
        if (node is TransitionNodeData transition)
        {
            AddComponent(entity, new TransitionNodeEntityData
            { TransitionDuration = transition.TransitionDuration, AnimationTransitionType = transition.AnimationTransitionType });
            // A transition gets no link buffer, because Connect stores its target in the link of
            // the clip before it.
            return entity;
        }
        if (node is AnimationNodeData animation)
            AddComponent(entity, new AnimNodeEntityData { AnimHash = animation.AnimHash });
        AddBuffer<AnimConnectedNode>(entity);
        for (var i = 0; i < node.ConnectedNodes.Count; i++)
        {
            if (node.ConnectedNodes[i] is { } connected)
                Connect(entity, connected);
            else
                Log.Error($"CrowdGPUAnimatorBaker. Node {node.Name} Guid {node.Guid} connected node index {i} is null");
        }
        return entity;
    }

    /// <summary>Links a node to the next clip, directly or through a transition. Links that lead to no clip are skipped.</summary>
    void Connect(Entity entity, NodeData connected)
    {
        var transition = connected as TransitionNodeData;
        // For a transition T to clip B, the link is B with T's entity. For B directly, it is B
        // with Entity.Null. A transition without a target falls back to itself, which isn't a
        // clip, so the result is null and no link is added.
        var animation = (transition?.ConnectedNodes.FirstOrDefault() ?? connected) as AnimationNodeData;
        var transitionNode = AddNode(transition);
        var next = AddNode(animation);
        if (next != Entity.Null)
            Entities.Buffer<AnimConnectedNode>(entity).Add(new(next, transitionNode));
    }
}
