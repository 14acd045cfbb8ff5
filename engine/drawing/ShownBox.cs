using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Calculates the box round the meshes of an object and of all active objects below it. It is null if there are none.</summary>
public static class ShownBox
{
    public static Bounds? InWorld(SceneObject o) => In(o, Matrix4x4.Identity);

    /// <summary>The box in metres as if the object stood at the world's origin, without rotation.</summary>
    public static Bounds? WithoutRotation(SceneObject o) => In(
        o,
        Matrix4x4.CreateTranslation(-o.Transform.Position)
            * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(o.Transform.Rotation)));

    static Bounds? In(SceneObject o, in Matrix4x4 axes)
    {
        Bounds? all = null;
        foreach (var shown in o.GetInChildren<MeshRenderer>())
        {
            if (shown.Mesh is not { } mesh)
                continue;
            var box = mesh.Bounds.Transformed(shown.Transform.World * axes);
            if (all is { } known)
                box.Include(known);
            all = box;
        }
        return all;
    }
}
