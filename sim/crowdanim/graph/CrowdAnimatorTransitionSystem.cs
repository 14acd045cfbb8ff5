/*
 * Follows the links between node entities, one clip at a time. For each new node, Execute calls
 * Enter, which requests the blend to the next clip, then waits over the following frames until
 * ToAnimationHash is 0 again and calls Advance. AnimationTransitionData carries the position
 * between frames: IsInitialized tells whether Enter has run for the node, and StateIndex tells the
 * entry node from later ones.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Moves crowd skins from node to node of their sequence. <see cref="CrowdAnimatorBlendSystem"/> changes the clips.</summary>
[CreatedOnRequest]
[RunsIn<SimulationSystemGroup>]
[RunsAfter<CrowdAnimatorBlendSystem>]
public sealed class CrowdAnimatorTransitionSystem : EntitySystem, IChunkJob
{
    Query npcQuery = null!;

    protected override void OnCreate()
    {
        npcQuery = Entities.Query().All<GPUSkinTag, HasAnimTransitionTag>().Off<UpdateSkinTag>()
            .Present<AnimationTransitionData, BlendAnimatorData>().Present<BlendAnimatorTag, SkinAnimatorData>();
        RunsOnlyWith(npcQuery);
    }

    protected override void OnUpdate() => npcQuery.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var places = chunk.Write<AnimationTransitionData>();
        var blends = chunk.Write<BlendAnimatorData>();
        var playback = chunk.Write<ShaderPlaybackTime>();
        var speeds = chunk.Write<ShaderAnimSpeed>();
        var isWalking = chunk.Enabled<HasAnimTransitionTag>();
        var isBlending = chunk.Enabled<BlendAnimatorTag>();
        foreach (var i in chunk)
        {
            ref var place = ref places[i];
            if (place.CurrentAnimationState == Entity.Null)
            {
                isWalking[i] = false;
                continue;
            }
            if (!place.IsInitialized)
            {
                if (place.StateIndex == 0)
                {
                    blends[i].FromAnimationHash = ClipOf(place.CurrentAnimationState);
                    isBlending[i] = true;
                    speeds[i].Value = 1;
                }
                Enter(ref place, ref blends[i]);
            }
            // Take clip A linked to clip B, the last. Enter requests B, so the skin waits here.
            // Once the hash is 0, Advance makes B current and raises StateIndex to 1, but returns
            // false because B has no link, and the sequence ends in the same pass.
            if (!blends[i].Finished)
                continue;
            if (Advance(ref place, ref blends[i]))
                continue;
            // The next sequence needs StateIndex 0, or its entry node wouldn't set
            // FromAnimationHash and enable the blend tag again. Advance has already cleared
            // IsInitialized.
            place.CurrentAnimationState = Entity.Null;
            place.StateIndex = 0;
            playback[i].Value = -1;
            isWalking[i] = false;
            isBlending[i] = false;
        }
    }

    void Enter(ref AnimationTransitionData place, ref BlendAnimatorData blend)
    {
        place.IsInitialized = true;
        SetNextState(ref place, place.CurrentAnimationState);
        // Without a next clip or a transition node the blend stays untouched. If its target hash
        // is 0, Execute advances in the same pass, without waiting.
        if (!place.HasNextState || !place.HasTransitionState)
            return;
        var transition = Entities.Read<TransitionNodeEntityData>(place.CurrentTransitionState);
        blend.ToAnimationHash = ClipOf(place.NextAnimationState);
        blend.TransitionDuration = transition.TransitionDuration;
        blend.AnimationTransitionType = transition.AnimationTransitionType;
    }

    /// <summary>Goes on to the next node. Returns false at the end of the sequence.</summary>
    bool Advance(ref AnimationTransitionData place, ref BlendAnimatorData blend)
    {
        place.IsInitialized = false;
        place.CurrentAnimationState = place.NextAnimationState;
        if (place.CurrentAnimationState == Entity.Null)
            return false;
        SetNextState(ref place, place.CurrentAnimationState);
        place.StateIndex++;
        blend.ToAnimationHash = ClipOf(place.CurrentAnimationState);
        return place.HasNextState;
    }

    int ClipOf(Entity node) => Entities.Read<AnimNodeEntityData>(node).AnimHash;

    void SetNextState(ref AnimationTransitionData animationTransitionData, Entity currentStateEntity)
    {
        var connections = Entities.Read<DynamicBuffer<AnimConnectedNode>>(currentStateEntity);
        // A node without links gives Entity.Null for both states, which ends the sequence.
        var first = connections.Length > 0 ? connections[0] : default;
        animationTransitionData.NextAnimationState = first.NextState;
        animationTransitionData.CurrentTransitionState = first.TransitionState;
    }
}
