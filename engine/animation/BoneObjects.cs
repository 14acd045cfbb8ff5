namespace Streethaul.Engine;

/// <summary>Creates scene objects for a skeleton's bones, so that objects can be attached to them and physics can move them.</summary>
public static class BoneObjects
{
    /// <summary>Adds the bones below the figure's object, in the rest pose. Returns them in the order of the skeleton.</summary>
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
