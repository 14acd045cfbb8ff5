namespace Streethaul.Sim.CrowdAnim;

/// <summary>Knows where one bone of a model is in its clips.</summary>
sealed class CarriedBone(GPUAnimationTemplate model, int bone)
{
    readonly Dictionary<AnimationTextureData, Matrix4x4[]> places = [];

    /// <param name="target">Mixed in by its first frame.</param>
    public Matrix4x4 PlaceAt(AnimationTextureData clip, float time, AnimationTextureData? target, float share)
    {
        var frames = PlacesIn(clip);
        if (target is null && !clip.Interpolate)
            return frames[(int)(time * clip.FrameStepInverted) % frames.Length];
        var place = BoneReader.At(frames, time, clip.FrameStepInverted);
        return target is null ? place : BoneReader.Mix(place, PlacesIn(target)[0], share);
    }

    Matrix4x4[] PlacesIn(AnimationTextureData clip)
    {
        if (!places.TryGetValue(clip, out var found))
            places[clip] = found = BoneReader.CacheMatrices(model.DataContainer.texture!, model.Mesh, clip, bone);
        return found;
    }
}
