using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The box around a template's meshes, and the template's scale, with which the box was measured.</summary>
readonly record struct TemplateBounds(Bounds Box, Vector3 Scale, bool HasMesh, bool HasParts)
{
    /// <summary>Creates a copy of the template to measure it, and destroys the copy.</summary>
    public static TemplateBounds Measure(Scene scene, Template template)
    {
        // The parent is inactive, so that no component of the copy is started.
        var shelf = scene.Create("Measured");
        shelf.SetActive(false);
        var copy = scene.Create(template, shelf);
        var result = new TemplateBounds(default, copy.Transform.LocalScale, false, false);
        foreach (var component in copy.GetInChildren<Component>(includeInactive: true))
        {
            var mesh = component is MeshRenderer holder ? holder.Mesh : (component as MeshCollider)?.Mesh;
            if (mesh is null || !IsShown(component.Transform, copy.Transform))
                continue;
            var box = mesh.Bounds.Transformed(ToTemplate(component.Transform, copy.Transform));
            if (result.HasMesh)
                box.Include(result.Box);
            result = result with { Box = box, HasMesh = true, HasParts = result.HasParts || component.Object != copy };
        }
        shelf.DestroyNow();
        return result;
    }

    static bool IsShown(Transform part, Transform template) => part == template || part.Object.IsActive && IsShown(part.Parent!, template);

    /// <summary>The matrix from a part to the template. It includes the template's scale, but not its position and rotation.</summary>
    static Matrix4x4 ToTemplate(Transform part, Transform template)
    {
        var matrix = Matrix4x4.Identity;
        for (; part != template; part = part.Parent!)
            matrix *= Matrix4x4.CreateScale(part.LocalScale) * Matrix4x4.CreateFromQuaternion(part.LocalRotation)
                * Matrix4x4.CreateTranslation(part.LocalPosition);
        return matrix * Matrix4x4.CreateScale(template.LocalScale);
    }
}
