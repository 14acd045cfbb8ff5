/*
 * Compares the animation that each visible person displays with the state that the simulation
 * holds for him. The outer Look does nothing without the clip table, and passes over people who
 * have no enabled skin, are out of view or are led by others. The inner Look reads the shown clip
 * and its speed from the person's own animator if he has one, otherwise from the crowd's skin
 * data. Mismatches go to Faults with a duration, because a change of pose takes a while.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Everybody in view is seen doing what he does: whoever walks moves his legs, and nobody sits without a seat.</summary>
sealed class PeopleShowWhatTheyDo : TownCheck
{
    const float LongestChange = 6; // seconds, for somebody who first has to get up

    static readonly int standsUpright = NameHash.Of("Empty"), stepSpeed = NameHash.Of("AnimSpeed");

    public override void Look(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        if (!entities.TryGetSingleton(out AnimatorDataProviderSystem.Singleton? clips))
            return;
        foreach (var person in town.People)
            if (entities.IsEnabled<HasSkinTag>(person) && IsSeen(town, person) && !town.IsLedByOthers(person))
                Look(entities, faults, clips!, person);
    }

    /// <summary>The animators of others stand still.</summary>
    static bool IsSeen(SeamsTown town, Entity person) =>
        town.Entities.IsEnabled<InViewOfCameraTag>(person)
        && VisibleWorld.Of(town.Host).Sees(new Bounds(town.PlaceOf(person), Vector3.One));

    static void Look(EntityManager entities, Faults faults, AnimatorDataProviderSystem.Singleton clips, Entity person)
    {
        var hasSeat = entities.Has<SeatSlotLinkedComponent>(person);
        // A destroyed animator counts as none, so such a person is judged by his crowd data.
        var shown = entities.TryRead(person, out AnimatorRef body) && body.Value is { IsDestroyed: false } animator
            ? ShownBy(animator)
            : ShownInCrowd(entities, clips, person);
        var movement = clips.GetAnimationState(entities.Read<StateComponent>(person).MovementState);
        if (shown.State == AnimationState.SittingIdle && !hasSeat)
            faults.AddIfLasts(LongestChange, "somebody is shown sitting who has no seat", person);
        // Sitting and talking have poses of their own, so the clip needn't match the movement
        // state here.
        if (hasSeat || entities.Has<TalkComponent>(person))
            return;
        if (entities.IsEnabled<CustomAnimatorStateTag>(person))
            faults.AddIfLasts(LongestChange, "somebody keeps the pose of something that he no longer does", person);
        else if (shown.State != movement)
            faults.AddIfLasts(LongestChange, $"somebody is shown in the clip {shown.State} instead of {movement}", person);
        else if (shown.Speed <= 0)
            faults.AddIfLasts(1, "somebody glides with still legs", person);
    }

    /// <summary>
    /// Layer 1 decides first: in any state but "Empty" the person counts as sitting, whatever layer
    /// 0 plays. A clip on layer 0 that matches no name gives the enum's default value.
    /// </summary>
    static (AnimationState State, float Speed) ShownBy(Animator animator)
    {
        var isUpright = animator.GetCurrentState(1).Hash == standsUpright;
        var clip = animator.GetCurrentState(0).Hash;
        var state = isUpright
            ? Enum.GetValues<AnimationState>().FirstOrDefault(one => NameHash.Of(one.ToString()) == clip)
            : AnimationState.SittingIdle;
        return (state, animator.GetFloat(stepSpeed));
    }

    /// <summary>
    /// Without skin data this returns the expected clip at speed 1, so the comparisons of clip and
    /// speed report nothing.
    /// </summary>
    static (AnimationState State, float Speed) ShownInCrowd(
        EntityManager entities,
        AnimatorDataProviderSystem.Singleton clips,
        Entity person) => entities.TryRead(person, out SkinAnimatorData skin)
        ? (clips.GetAnimationState(skin.CurrentAnimationHash), entities.Read<ShaderAnimSpeed>(person).Value)
        : (clips.GetAnimationState(entities.Read<StateComponent>(person).MovementState), 1);
}
