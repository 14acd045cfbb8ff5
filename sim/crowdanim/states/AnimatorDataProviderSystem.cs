using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Turns the baked animation table into dictionaries, in the first frame that has one.</summary>
[RunsIn<DummyGroup>]
public sealed class AnimatorDataProviderSystem : EntitySystem
{
    /// <summary>Nothing changes it, so jobs read it side by side.</summary>
    public sealed class Singleton
    {
        readonly Dictionary<AnimationState, LegacyAnimationDataComponent> animationData = [];
        readonly Dictionary<AnimationState, GPUAnimationDataComponent> gpuAnimationData = [];
        readonly Dictionary<int, AnimationState> gpuToLegacyBinding = [];
        readonly Dictionary<MovementState, AnimationState> movementAnimationBinding = [];

        /// <summary>Of two rows with one key the first one holds.</summary>
        internal Singleton(AnimationDataBlob table)
        {
            for (var i = 0; i < table.LegacyKeys.Length; i++) animationData.TryAdd(table.LegacyKeys[i], table.LegacyData[i]);
            for (var i = 0; i < table.GPUKeys.Length; i++)
            {
                gpuAnimationData.TryAdd(table.GPUKeys[i], table.GPUData[i]);
                gpuToLegacyBinding.TryAdd(table.GPUData[i].AnimationHash, table.GPUKeys[i]);
            }
            for (var i = 0; i < table.MovementKeys.Length; i++) movementAnimationBinding.TryAdd(table.MovementKeys[i], table.MovementValues[i]);
        }

        public AnimationState GetAnimationState(MovementState movementState) => movementAnimationBinding.GetValueOrDefault(movementState);
        public AnimationState GetAnimationState(int gpuHash) => gpuToLegacyBinding.GetValueOrDefault(gpuHash);
        public GPUAnimationDataComponent GetGPUAnimationData(MovementState movementState) => GetGPUAnimationData(GetAnimationState(movementState));
        public GPUAnimationDataComponent GetGPUAnimationData(AnimationState animationState) => gpuAnimationData.GetValueOrDefault(animationState);
        public LegacyAnimationDataComponent GetLegacyAnimationData(AnimationState animationState) => animationData.GetValueOrDefault(animationState);

        /// <summary>False when crowd skins have no clip for it.</summary>
        public bool PlayGPUAnimation(ref SkinUpdateComponent skinUpdateComponent, AnimationState animationState, float startTime)
        {
            if (!gpuAnimationData.TryGetValue(animationState, out var data)) return false;
            skinUpdateComponent = new SkinUpdateComponent { NewAnimationHash = data.AnimationHash, StartTime = startTime };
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
