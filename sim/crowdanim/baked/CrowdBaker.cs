/*
 * Builds one animation texture, one material and one clip container for all the figures, and a
 * skin entry for each figure name. Bake first collects poses and clip ranges figure by figure, and
 * fills in the texture and the clip array after the loop. The templates made on the way refer to
 * the same container, so they see what is filled in later.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Bakes figures into crowd skins. All poses go into one texture; figures with the same skeleton and clip share them.</summary>
public static class CrowdBaker
{
    /// <param name="carriedOn">Names of the bones that can carry objects.</param>
    public static CharacterAnimationContainer Bake(IReadOnlyList<Figure> figures, params ReadOnlySpan<string> carriedOn)
    {
        var poses = new PoseTexture();
        var clips = new List<AnimationTextureData>();
        var known = new Dictionary<(Skeleton, AnimationClip), AnimationTextureData>();
        var container = new AnimationTextureDataContainer { animationMaterial = new Material(Shaders.Figure) { Name = "Crowd" } };
        var skins = new CharacterAnimationContainer();
        foreach (var figure in figures)
        {
            // The start is taken before the figure's own clips are added: figures with 3 and 2
            // clips get the ranges (0, 3) and (3, 2).
            container.skins.Add(new AnimSkinData(clips.Count, figure.Clips.Count));
            foreach (var clip in figure.Clips)
            {
                if (!known.TryGetValue((figure.Skeleton, clip), out var baked))
                    known[(figure.Skeleton, clip)] = baked = Bake(figure.Skeleton, clip, poses);
                // A shared clip is added again for each figure that uses it, because ClipsOf needs
                // the clips of a skin to be contiguous. Only its poses are stored once.
                clips.Add(baked);
            }
            figure.Mesh.BindPoses = figure.Skeleton.BindPoses;
            // The data index counts ranges in the container, not skin entries. A figure with a
            // name that is already taken gets a range but no entry, so the two indexes can differ.
            skins.AddEntry(new GPUAnimationTemplate(
                figure.Name,
                figure.Mesh,
                container.animationMaterial,
                container,
                container.skins.Count - 1,
                Attachments(figure.Skeleton, carriedOn),
                figure));
        }
        container.texture = poses.ToTexture();
        container.textureDatas = [.. clips];
        container.animationMaterial.SetTexture(Constans.AnimationTexture, container.texture);
        return skins;
    }

    /// <summary>
    /// Made anew for each figure, since the same bone name may have another index in another
    /// skeleton.
    /// </summary>
    static GPUAnimAttachmentData Attachments(Skeleton skeleton, ReadOnlySpan<string> bones)
    {
        var attachments = new GPUAnimAttachmentData();
        foreach (var bone in bones)
            attachments.AddBone(bone, skeleton.IndexOf(bone), Vector3.Zero, Vector3.Zero);
        return attachments;
    }

    static AnimationTextureData Bake(Skeleton skeleton, AnimationClip clip, PoseTexture poses)
    {
        // The start is a texel number that runs down the columns. With a height of 1024, texel
        // 2053 would be column 2, row 5.
        var start = poses.Add(skeleton, clip);
        return new AnimationTextureData
        {
            AnimationGUID = clip.Name,
            AnimationName = clip.Name,
            AnimationHash = AnimUtils.StringToHash(clip.Name),
            ClipLength = clip.Length,
            OriginalFrameRate = AnimationClip.FrameRate,
            FrameRate = AnimationClip.FrameRate,
            TextureOffset = (start / PoseTexture.Height, start % PoseTexture.Height),
            BoneCount = skeleton.Count,
            FrameCount = clip.Frames.Count,
            Interpolate = true,
            Events =
            [
                .. clip.Events.Select(static e => new AnimationTextureData.AnimationEventData
                {
                    FunctionName = e.Name,
                    Time = e.Time,
                    FloatParam = e.Number,
                    IntParam = e.Integer,
                    StringParam = e.Text,
                })
            ],
        };
    }
}
