namespace Streethaul.Engine;

/// <summary>Makes scene objects of a skeleton's bones, so that things can hang on them and physics can move them.</summary>
public static class BoneObjects
{
    /// <summary>Adds the bones below the figure's object, at rest. They come in the order of the skeleton.</summary>
    public static Transform[] Add(SceneObject figure, Skeleton skeleton)
    {
        var bones = new Transform[skeleton.Count];
        for (var i = 0; i < bones.Length; i++)
        {
            var (name, parent, rest) = skeleton.Bones[i];
            var bone = figure.Scene.Create(name, parent < 0 ? figure : bones[parent].Object);
            bone.Layer = figure.Layer;
            bone.Transform.LocalPosition = parent < 0 ? rest : rest - skeleton.Bones[parent].RestPosition;
            bones[i] = bone.Transform;
        }
        return bones;
    }
}
