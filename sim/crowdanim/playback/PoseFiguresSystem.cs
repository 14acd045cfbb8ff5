/*
 * Turns the playback components into a FigurePose for each entity, before the meshes are drawn.
 * OnUpdate first stores the blob, time, view distance and eye in fields, because Execute reads
 * them while chunks run in parallel. Execute skips people without a clip or out of sight and
 * computes the time within the clip. It then takes two neighbouring frames from ClipFrames or,
 * during a blend, one frame of each clip from BlendTargets.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Finds the present pose of each crowd skin in the animation texture. No bones are computed.</summary>
[RunsIn<PresentationSystemGroup>]
[RunsBefore<DrawMeshesSystem>]
public sealed class PoseFiguresSystem : EntitySystem, IChunkJob
{
    Query figures = null!;
    Query centre = null!;
    AnimationBlob blob = null!;
    float time;
    CrowdViewDistance viewDistance;
    Vector3 eye;

    protected override void OnCreate()
    {
        figures = Entities.Query().All<MeshInstance>().Present<FigurePose, SkinAnimatorData>().Present<ShaderClipLength, LocalToWorld>();
        centre = Entities.Query().All<CullPointTag>().Present<LocalToWorld>();
        RunsOnlyWith(figures);
        RunsOnlyWith(Entities.Query().Present<AnimationBlobReference>());
    }

    protected override void OnUpdate()
    {
        blob = Entities.Singleton<AnimationBlobReference>().BlobRef;
        time = (float)World.Time.ElapsedTime;
        // With several players, there is no single point from which the distance could be measured, so it isn't limited.
        var hasCentre = centre.Count == 1;
        viewDistance = Entities.HasSingleton<CrowdViewDistance>() && hasCentre
            ? Entities.Singleton<CrowdViewDistance>()
            : CrowdViewDistance.Unlimited;
        // Without a single cull point, eye keeps its last value. That doesn't matter, because the
        // unlimited distance gives full size everywhere.
        if (hasCentre)
            eye = Entities.Read<LocalToWorld>(centre.Single()).Position;
        figures.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var poses = chunk.Write<FigurePose>();
        var animators = chunk.Read<SkinAnimatorData>();
        var places = chunk.Read<LocalToWorld>();
        var lengths = chunk.Read<ShaderClipLength>();
        var playback = chunk.Read<ShaderPlaybackTime>();
        var offsets = chunk.Read<ShaderTimeOffset>();
        var speeds = chunk.Read<ShaderAnimSpeed>();
        var blends = new BlendTargets(chunk);
        var clips = new ClipFrames(chunk);
        foreach (var i in chunk)
        {
            var length = lengths[i].Value;
            // With a view distance of 100, somebody at 85 gets (100 - 85) / 30 = 0.5 of the full
            // size, and from 100 on nothing.
            var size = viewDistance.SizeAt(Vector3.Distance(places[i].Position, eye));
            if (!clips.HasClip(i) || size <= 0)
            {
                // Without this, the pose of an earlier update would stay and still be shown.
                poses[i] = FigurePose.None;
                continue;
            }
            var now = LoadGPUSkinUtils.GetTimeInClip(
                LoadGPUSkinUtils.GetPlaybackTime(playback[i].Value, offsets[i].Value, speeds[i].Value, time),
                length);
            var texels = blob.SkinDataArray[animators[i].SkinIndex].BoneCount * PoseTexture.TexelsPerBone;
            var pose = blends.IsBlending(i)
                ? blends.Mix(i, clips.Nearest(i, now, texels), length - now, texels)
                : clips.Between(i, now, texels);
            poses[i] = pose with { Size = size };
        }
    }

    readonly ref struct ClipFrames(Chunk chunk)
    {
        readonly ReadOnlySpan<ShaderFrameCount> counts = chunk.Read<ShaderFrameCount>();
        readonly ReadOnlySpan<ShaderFrameOffset> offsets = chunk.Read<ShaderFrameOffset>();
        readonly ReadOnlySpan<ShaderFrameStepInv> steps = chunk.Read<ShaderFrameStepInv>();

        public bool HasClip(int i) => counts[i].Value > 0;

        /// <summary>
        /// The time multiplied by the step is the frame number with its fraction: 0.5 seconds at 25
        /// frames a second give 12.5, halfway between frames 12 and 13.
        /// </summary>
        public FigurePose Between(int i, float now, int texels) =>
            ClipPoses.Between(ClipPoses.FirstTexel(offsets[i].Value), (int)counts[i].Value, texels, now * steps[i].Value);

        public int Nearest(int i, float now, int texels) =>
            ClipPoses.Nearest(ClipPoses.FirstTexel(offsets[i].Value), (int)counts[i].Value, texels, now * steps[i].Value);
    }

    /// <summary>PERF: during a blend, each of the two clips contributes only one frame, without interpolation.</summary>
    readonly ref struct BlendTargets(Chunk chunk)
    {
        readonly ReadOnlySpan<ShaderTargetFrameOffsetData> offsets = chunk.Read<ShaderTargetFrameOffsetData>();
        readonly ReadOnlySpan<ShaderTargetFrameStepInvData> steps = chunk.Read<ShaderTargetFrameStepInvData>();
        readonly ReadOnlySpan<ShaderTargetPlaybackTime> times = chunk.Read<ShaderTargetPlaybackTime>();
        readonly ReadOnlySpan<ShaderTransitionTime> durations = chunk.Read<ShaderTransitionTime>();

        /// <summary>
        /// The spans are empty if the chunk has no blend components, so that check must come first.
        /// A negative offset means that there is no target, and a duration of 0 must not reach the
        /// division in Mix.
        /// </summary>
        public bool IsBlending(int i) => !offsets.IsEmpty && offsets[i].Value.X >= 0 && steps[i].Value > 0 && durations[i].Value > 0;

        /// <summary>
        /// The share of the target grows as the present clip runs out: with a duration of 0.2 and
        /// 0.05 seconds left, it is 1 - 0.25 = 0.75. With 0.2 seconds or more left it is 0, so only
        /// the present clip shows.
        /// </summary>
        public FigurePose Mix(int i, int from, float secondsLeft, int texels) =>
            new(
                from,
                ClipPoses.FirstTexel(offsets[i].Value) + (int)(times[i].Value * steps[i].Value) * texels,
                Math.Clamp(1 - secondsLeft / durations[i].Value, 0, 1));
    }
}
