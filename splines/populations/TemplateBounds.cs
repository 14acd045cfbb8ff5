using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The box round a template's meshes in its own space, and its own scale.</summary>
readonly record struct TemplateBounds(Bounds Box, Vector3 Scale, bool HasMesh, bool HasParts)
{
    /// <summary>Makes one copy, measures it and throws it away.</summary>
    public static TemplateBounds Measure(Scene scene, Template template)
    {
        // Under an inactive object nothing wakes.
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

    /// <summary>The template's own place and turn don't count, its scale does.</summary>
    static Matrix4x4 ToTemplate(Transform part, Transform template)
    {
        var matrix = Matrix4x4.Identity;
        for (; part != template; part = part.Parent!)
            matrix *= Matrix4x4.CreateScale(part.LocalScale) * Matrix4x4.CreateFromQuaternion(part.LocalRotation)
                * Matrix4x4.CreateTranslation(part.LocalPosition);
        return matrix * Matrix4x4.CreateScale(template.LocalScale);
    }
}
