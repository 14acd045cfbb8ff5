namespace Streethaul.Sim.CrowdAnim;

/// <summary>Makes a crowd's skins of figures: all their poses go into one texture. Figures that share their clips also share the poses.</summary>
public static class CrowdBaker
{
    public static CharacterAnimationContainer Bake(IReadOnlyList<Figure> figures)
    {
        var skins = new CharacterAnimationContainer();
        var poses = new PoseTexture();
        var material = new Material(Shaders.Figure) { Name = "Crowd" };
        var known = new Dictionary<(Skeleton, AnimationClip), AnimationData>();
        foreach (var figure in figures)
        {
            var lod = new SkinLODData { Mesh = figure.Mesh, Material = material };
            foreach (var clip in figure.Clips)
            {
                var key = (figure.Skeleton, clip);
                if (!known.TryGetValue(key, out var animation)) known[key] = animation = Bake(figure.Skeleton, clip, poses);
                lod.Animations.Add(animation);
            }
            skins.AddEntry(figure.Name, new SkinData { LODs = [lod] });
        }
        material.SetTexture(Constans.AnimationTexture, poses.ToTexture());
        return skins;
    }

    static AnimationData Bake(Skeleton skeleton, AnimationClip clip, PoseTexture poses)
    {
        var start = poses.Add(skeleton, clip);
        return new AnimationData
        {
            Guid = clip.Name,
            ClipName = clip.Name,
            AnimationHash = AnimUtils.StringToHash(clip.Name),
            ClipLength = clip.Length,
            OriginalFrameRate = AnimationClip.FrameRate,
            FrameRate = AnimationClip.FrameRate,
            VertexCount = skeleton.Count,
            FrameOffsetX = start / PoseTexture.Height,
            FrameOffsetY = start % PoseTexture.Height,
            FrameCount = clip.Frames.Count,
            Interpolate = true,
        };
    }
}
