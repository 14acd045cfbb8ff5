namespace Streethaul.Sim.CrowdAnim;

/// <summary>Stores the transforms of one bone in the clips of a model.</summary>
sealed class CarriedBone(GPUAnimationTemplate model, int bone)
{
    readonly Dictionary<AnimationTextureData, Matrix4x4[]> places = [];

    /// <param name="target">Clip that is blended in. Only its first frame is used.</param>
    public Matrix4x4 PlaceAt(AnimationTextureData clip, float time, AnimationTextureData? target, float share)
    {
        var place = PlaceAt(clip, time, target is not null || clip.Interpolate);
        return target is null ? place : BoneReader.Mix(place, PlacesIn(target)[0], share);
    }

    /// <param name="interpolate">If false, the last frame before the time is used.</param>
    public Matrix4x4 PlaceAt(AnimationTextureData clip, float time, bool interpolate)
    {
        var frames = PlacesIn(clip);
        return interpolate
            ? BoneReader.At(frames, time, clip.FrameStepInverted)
            : frames[(int)(time * clip.FrameStepInverted) % frames.Length];
    }

    Matrix4x4[] PlacesIn(AnimationTextureData clip)
    {
        if (!places.TryGetValue(clip, out var found))
            places[clip] = found = BoneReader.CacheMatrices(model.DataContainer.texture!, model.Mesh, clip, bone);
        return found;
    }
}
