/*
 * Bakes skins into one AnimationBlob with an entry for each skin, in the order given, so a skin's
 * index also finds its entry. Build runs ToSkin on each skin, which copies the timing of the
 * clips, then bakes their attachment bones and events. The arrays made per clip follow the order
 * of GetAnimations, so one local clip index fits them all.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Collects the clip data that jobs need. Skins with the same clip share its bone matrices.</summary>
sealed class AnimationBlobBuilder
{
    /// <summary>
    /// The first skin that needs a clip and bone supplies the texture and mesh to read from. Later
    /// skins get the same array instance, so nobody may change its contents.
    /// </summary>
    readonly Dictionary<(AnimationTextureData, int Bone), Matrix4x4[]> boneMatrices = [];

    public AnimationBlob Build(IEnumerable<SkinData> skins) => new([.. skins.Select(ToSkin)]);

    SkinAnimationData ToSkin(SkinData skin)
    {
        var clips = skin.GetAnimations();
        // The bone count comes from the first clip and is 0 for a skin without clips.
        return new SkinAnimationData(
            Array.ConvertAll(
                clips,
                static c => new ClipBlobData(c.ClipLength, c.FrameRate, c.FrameOffset, c.FrameCount, c.FrameStepInverted)),
            clips.Length > 0 ? clips[0].BoneCount : 0,
            Array.ConvertAll(clips, clip => BakeAttachments(skin.Template, clip)),
            Array.ConvertAll(clips, static clip => BakeEvents(clip)));
    }

    AttachmentBoneBlobData[] BakeAttachments(GPUAnimationTemplate model, AnimationTextureData clip) =>
        model.AttachmentData is { } attachments ? [.. attachments.Bones.Select(bone => BakeAttachment(model, clip, bone))] : [];

    AttachmentBoneBlobData BakeAttachment(
        GPUAnimationTemplate model,
        AnimationTextureData clip,
        GPUAnimAttachmentData.AttachmentData attachment)
    {
        var bone = attachment.BoneIndex;
        // A negative index means no bone. The entry is still made, so the result keeps the order
        // and length of the template's Bones.
        if (bone < 0)
            return new(bone, Vector3.Zero, Quaternion.Identity, []);
        if (!boneMatrices.TryGetValue((clip, bone), out var matrices))
            boneMatrices[(clip, bone)] = matrices = BoneReader.CacheMatrices(model.DataContainer.texture!, model.Mesh, clip, bone);
        var turn = attachment.RotationOffset;
        return new(bone, attachment.PositionOffset, Rotations.Euler(turn.X, turn.Y, turn.Z), matrices);
    }

    static AnimationEventBlobData[] BakeEvents(AnimationTextureData clip) =>
        [.. clip.Events.Select(static e =>
            new AnimationEventBlobData(NameHash.Of(e.FunctionName), e.FloatParam, e.IntParam, e.Time, e.FunctionName, e.StringParam))];
}
