using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>The skins of the city's pedestrians, and the clip for each state of their animation.</summary>
static class PeopleAnimations
{
    static readonly AnimationState[] states = [.. Enum.GetValues<AnimationState>().Where(state => state != AnimationState.Default)];

    /// <summary>
    /// The poses of all clips are baked into one texture. That takes a while, so it is done once, when the first scene needs it.
    /// </summary>
    static readonly Lazy<CharacterAnimationContainer> skins = new(static () =>
    {
        var skins = CrowdBaker.Bake(People.Figures, nameof(PersonBone.RightHand));
        for (var skin = 0; skin < skins.Count; skin++)
            skins.values[skin].Ragdoll = PersonRagdoll.Of(skin);
        return skins;
    });

    public static CharacterAnimationContainer Skins => skins.Value;

    /// <summary>Each clip has the name of the state that it shows.</summary>
    public static AnimationCollectionContainer Clips { get; } = new()
    {
        animations = [.. states.Select(state =>
            new AnimationCollectionContainer.AnimationData { Name = state.ToString(), Guid = state.ToString() })],
    };

    public static AnimatorDataPreset Preset()
    {
        var preset = new AnimatorDataPreset();
        foreach (var state in states)
        {
            var clip = People.Figures[0].Clip(state.ToString()); // throws if the clip is missing: otherwise people would just stand there
            preset.pureAnimationData[state] = new GPUAnimationData(clip.Name);
        }
        foreach (var (state, row) in PeopleAnimatorController.Rows())
            preset.legacyAnimationData[state] = row;
        preset.movementAnimationBinding[MovementState.Idle] = AnimationState.Idle;
        preset.movementAnimationBinding[MovementState.Walking] = AnimationState.Walking;
        preset.movementAnimationBinding[MovementState.Running] = AnimationState.Running;
        return preset;
    }

    /// <summary>Returns the clips that follow each other: sitting after sitting down, and standing after getting up.</summary>
    public static AnimatorDataContainer Sequences() => new()
    {
        layers =
        [
            Sequence("StartSit", AnimationState.StandToSit, AnimationState.SittingIdle),
            Sequence("Sitout", AnimationState.SitToStand, AnimationState.Idle)
        ],
    };

    static TransitionLayerData Sequence(string trigger, AnimationState first, AnimationState then)
    {
        var end = new AnimationNodeData { AnimName = then.ToString() };
        var transition = new TransitionNodeData
        {
            TransitionDuration = 0.3f,
            AnimationTransitionType = AnimationTransitionType.Blend,
            ConnectedNodes = [end]
        };
        return new TransitionLayerData
        {
            ActivateTrigger = trigger,
            EntryNode = new AnimationNodeData { AnimName = first.ToString(), ConnectedNodes = [transition] },
        };
    }
}
