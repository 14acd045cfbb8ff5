using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>
/// The animations of people in view must fit what they do: those who walk move their legs, and only those with a seat sit.
/// </summary>
sealed class PeopleShowWhatTheyDo : TownCheck
{
    const float LongestChange = 6; // seconds, enough to get up before the new clip begins

    public override void Check(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        if (!entities.TryGetSingleton(out AnimatorDataProviderSystem.Singleton? clips))
            return;
        foreach (var person in town.People)
            if (entities.IsEnabled<HasSkinTag>(person) && IsSeen(town, person) && !town.IsLedByOthers(person))
                CheckAnimation(entities, faults, clips!, person);
    }

    /// <summary>Whether the person is in view. The animators of others are paused.</summary>
    static bool IsSeen(SeamsTown town, Entity person) =>
        town.Entities.IsEnabled<InViewOfCameraTag>(person)
        && VisibleWorld.Of(town.Host).Sees(new Bounds(town.PlaceOf(person), Vector3.One));

    static void CheckAnimation(EntityManager entities, Faults faults, AnimatorDataProviderSystem.Singleton clips, Entity person)
    {
        var hasSeat = entities.Has<SeatSlotLinkedComponent>(person);
        var shown = ShownAnimation.Of(entities, clips, person);
        var movement = clips.GetAnimationState(ShownAnimation.MovementOf(entities, person));
        if (shown.State == AnimationState.SittingIdle && !hasSeat)
            faults.AddIfLasts(LongestChange, "a person without a seat is drawn sitting", person);
        if (hasSeat || entities.Has<TalkComponent>(person))
            return;
        if (entities.IsEnabled<CustomAnimatorStateTag>(person))
            faults.AddIfLasts(LongestChange, "a person keeps the pose of an earlier activity", person);
        else if (shown.State != movement)
            faults.AddIfLasts(LongestChange, $"a person is drawn with the clip {shown.State} instead of {movement}", person);
        else if (shown.Speed <= 0)
            faults.AddIfLasts(1, "a person moves without moving the legs", person);
    }
}
