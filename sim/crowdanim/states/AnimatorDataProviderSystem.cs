using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Turns the baked animation table into dictionaries, once, in the first frame in which it exists.</summary>
[RunsIn<DummyGroup>]
public sealed class AnimatorDataProviderSystem : EntitySystem
{
    /// <summary>The dictionaries. They never change, so jobs can read them in parallel.</summary>
    public sealed class Singleton
    {
        readonly Dictionary<AnimationState, LegacyAnimationDataComponent> animationData = [];
        readonly Dictionary<AnimationState, GPUAnimationDataComponent> gpuAnimationData = [];
        readonly Dictionary<int, AnimationState> gpuToLegacyBinding = [];
        readonly Dictionary<MovementState, AnimationState> movementAnimationBinding = [];

        /// <summary>If two rows have the same key, the first one is used.</summary>
        internal Singleton(AnimationDataBlob table)
        {
            for (var i = 0; i < table.LegacyKeys.Length; i++)
                animationData.TryAdd(table.LegacyKeys[i], table.LegacyData[i]);
            for (var i = 0; i < table.GPUKeys.Length; i++)
            {
                gpuAnimationData.TryAdd(table.GPUKeys[i], table.GPUData[i]);
                gpuToLegacyBinding.TryAdd(table.GPUData[i].AnimationHash, table.GPUKeys[i]);
            }
            for (var i = 0; i < table.MovementKeys.Length; i++)
                movementAnimationBinding.TryAdd(table.MovementKeys[i], table.MovementValues[i]);
        }

        public AnimationState GetAnimationState(MovementState movementState) => movementAnimationBinding.GetValueOrDefault(movementState);
        public AnimationState GetAnimationState(int gpuHash) => gpuToLegacyBinding.GetValueOrDefault(gpuHash);

        public GPUAnimationDataComponent GetGPUAnimationData(MovementState movementState) =>
            GetGPUAnimationData(GetAnimationState(movementState));

        public GPUAnimationDataComponent GetGPUAnimationData(AnimationState animationState) =>
            gpuAnimationData.GetValueOrDefault(animationState);

        public LegacyAnimationDataComponent GetLegacyAnimationData(AnimationState animationState) =>
            animationData.GetValueOrDefault(animationState);

        // These methods control a scene object's animator. They return false if the table has nothing for the state.

        /// <summary>Sets the parameters for the state. The animator then makes the transition itself.</summary>
        public bool PlayAnimation(Animator animator, AnimationState animationState)
        {
            if (!animationData.TryGetValue(animationState, out var data))
                return false;
            PlayAnimation(animator, data);
            return true;
        }

        /// <summary>Jumps to the state, at a time of its clip. Times are in seconds.</summary>
        public bool PlayAnimation(Animator animator, AnimationState animationState, float timestamp, float clipLength, float startTime)
        {
            if (!animationData.TryGetValue(animationState, out var data))
                return false;
            PlayAnimation(animator, data);
            var normalizedTime = LoadGPUSkinUtils.GetNormalizedPlaybackTime(timestamp + startTime, clipLength);
            animator.Play(data.StateNameHash, data.StateLayer, normalizedTime);
            return true;
        }

        public bool PlayAnimationByGPUHash(Animator animator, int hash, float timestamp, float clipLength, float startTime) =>
            GetAnimationState(hash) is var state
            && state != AnimationState.Default
            && PlayAnimation(animator, state, timestamp, clipLength, startTime);

        public bool ExitAnimation(Animator animator, AnimationState animationState)
        {
            if (!animationData.TryGetValue(animationState, out var data) || data.ExitParamType == AnimParamType.None)
                return false;
            animator.SetParam(data.ExitParamType, data.ExitParamNameHash, data.ExitParamValue);
            return true;
        }

        /// <summary>Sets the parameters that a row of the table contains.</summary>
        public static void PlayAnimation(Animator animator, in LegacyAnimationDataComponent data)
        {
            animator.SetParam(data.ParamType1, data.ParamNameHash1, data.Value1);
            animator.SetParam(data.ParamType2, data.ParamNameHash2, data.Value2);
        }

        /// <summary>Requests the clip for a crowd skin. Returns false if there is none for the state.</summary>
        public bool PlayGPUAnimation(ref SkinUpdateComponent skinUpdateComponent, AnimationState animationState, float startTime)
        {
            if (!gpuAnimationData.TryGetValue(animationState, out var data))
                return false;
            skinUpdateComponent = new SkinUpdateComponent { NewAnimationHash = data.AnimationHash, StartTime = startTime };
            return true;
        }

        /// <summary>
        /// Also enables <see cref="UpdateSkinTag"/>, so that the skin changes its clip. <paramref name="person"/> is the entity's index in
        /// its chunk.
        /// </summary>
        public bool PlayGPUAnimation(
            ref SkinUpdateComponent skinUpdateComponent,
            EnabledBits updateSkin,
            int person,
            AnimationState animationState,
            float startTime)
        {
            if (!PlayGPUAnimation(ref skinUpdateComponent, animationState, startTime))
                return false;
            updateSkin[person] = true;
            return true;
        }
    }

    protected override void OnCreate() => RunsOnlyWith(Entities.Query().Present<AnimationDataBlobReference>());

    protected override void OnUpdate()
    {
        var table = Entities.Singleton<AnimationDataBlobReference>().Config;
        Entities.Add(Entities.Create(), new Singleton(table));
        Enabled = false;
    }
}
