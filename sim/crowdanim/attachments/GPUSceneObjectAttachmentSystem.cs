/*
 * Each update goes through the binding entities that GPUAttachmentLink creates and puts each
 * active object where its carrier's bone is. Place looks up the bone's cached matrices for the
 * carrier's current clip, samples them at the carrier's playback time and, while a target clip is
 * set, lets Blend mix in that clip's pose. The shader components of the carrier are only read
 * here; AnimBlendJob writes those that describe a blend.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Moves carried objects to the bones of the crowd skins that carry them, as drawn in the last frame.</summary>
[CreatedOnRequest]
[RunsIn<InitGroup>]
public sealed class GPUSceneObjectAttachmentSystem : EntitySystem
{
    Query links = null!;

    protected override void OnCreate()
    {
        links = Entities.Query().Present<GPUAttachmentLinkRef, GPUAttachmentData>();
        RunsOnlyWith(links);
        RunsOnlyWith(Entities.Query().Present<CrowdSkinProviderSystem.Singleton>());
    }

    protected override void OnUpdate()
    {
        var provider = Entities.Singleton<CrowdSkinProviderSystem.Singleton>();
        foreach (var chunk in links)
        {
            var objects = chunk.Read<GPUAttachmentLinkRef>();
            var places = chunk.Read<GPUAttachmentData>();
            foreach (var i in chunk)
                if (objects[i].Value is { IsActive: true, IsDestroyed: false } link)
                    Place(link.Transform, places[i], provider);
        }
    }

    void Place(Transform carried, in GPUAttachmentData link, CrowdSkinProviderSystem.Singleton provider)
    {
        var carrier = link.ParentEntity;
        // If the carrier has no skin data, or the bone has no matrices in the current clip, the
        // object keeps its last position.
        if (!Entities.TryRead(carrier, out SkinAnimatorData skin)
            || BoneOf(provider, skin, skin.CurrentAnimationHash, link.LocalBoneIndex) is not { } bone)
            return;
        var clip = provider.GetClipData(skin.SkinIndex, skin.CurrentAnimationHash);
        var playback = LoadGPUSkinUtils.GetPlaybackTime(
            Entities.Read<ShaderPlaybackTime>(carrier).Value,
            Entities.Read<ShaderTimeOffset>(carrier).Value,
            Entities.Read<ShaderAnimSpeed>(carrier).Value,
            (float)World.Time.ElapsedTime);
        var now = LoadGPUSkinUtils.GetTimeInClip(playback, clip.ClipLength);
        var place = BoneReader.At(bone.BoneMatrices, now, clip.FrameStepInv);
        // AnimBlendJob sets the target offset to (-1, -1) when a blend ends, so a negative X means
        // that there is no second clip to mix in.
        if (Entities.TryRead(carrier, out ShaderTargetFrameOffsetData target) && target.Value.X >= 0)
            place = Blend(carrier, provider, skin, link.LocalBoneIndex, place, clip.ClipLength - now);
        // The product applies from left to right: the offset from the bone, the bone's pose in
        // model space, then the carrier's place in the world.
        var offset = Matrix4x4.CreateFromQuaternion(bone.RotationOffset) * Matrix4x4.CreateTranslation(bone.PositionOffset);
        var world = new LocalToWorld { Value = offset * place * Entities.Read<LocalToWorld>(carrier).Value };
        carried.Place(world.Position, world.Rotation);
    }

    Matrix4x4 Blend(
        Entity carrier,
        CrowdSkinProviderSystem.Singleton provider,
        in SkinAnimatorData skin,
        int localBone,
        in Matrix4x4 place,
        float secondsLeft)
    {
        var duration = Entities.Read<ShaderTransitionTime>(carrier).Value;
        if (duration <= 0 || BoneOf(provider, skin, Entities.Read<BlendAnimatorData>(carrier).ToAnimationHash, localBone) is not { } bone)
            return place;
        // The target pose is one whole frame, without interpolation: 0.5 s at 30 frames a second
        // gives frame 15.
        var frame =
            (int)(Entities.Read<ShaderTargetPlaybackTime>(carrier).Value * Entities.Read<ShaderTargetFrameStepInvData>(carrier).Value);
        // With a transition time of 0.4 s and 0.1 s left in the current clip, the target's share
        // is 0.75. With 0.4 s or more left it is 0.
        return BoneReader.Mix(place, bone.BoneMatrices[frame % bone.BoneMatrices.Length], Math.Clamp(1 - secondsLeft / duration, 0, 1));
    }

    /// <summary>Returns null if the bone can't carry objects in this clip.</summary>
    static AttachmentBoneBlobData? BoneOf(
        CrowdSkinProviderSystem.Singleton provider,
        in SkinAnimatorData skin,
        int animationHash,
        int localBone)
    {
        var clip = provider.GetLocalAnimationIndex(skin.SkinIndex, animationHash);
        if (clip < 0)
            return null;
        var bones = provider.AnimationBlob.SkinDataArray[skin.SkinIndex].AttachmentClips[clip];
        // The casts make a negative index fail the same comparison as one that is too large. An
        // empty array counts as no bone, because callers take a frame number modulo its length.
        return (uint)localBone < (uint)bones.Length && bones[localBone].BoneMatrices.Length > 0 ? bones[localBone] : null;
    }
}
