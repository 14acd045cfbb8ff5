using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Combines several skins with the same bones into one, for example a body and its clothes.</summary>
public static class MeshCombiner
{
    /// <param name="Texture">Position of the part's texture in the common one: left, top, width, height.</param>
    readonly record struct Part(Mesh Mesh, Vector4 Texture);

    static readonly Vector4 wholeTexture = new(0, 0, 1, 1);

    /// <summary>Shows the combined skin with a new object, below the given parent or beside the base bone.</summary>
    public static SkinRenderer CombineFast(
        Transform baseBone,
        IReadOnlyList<Transform> bones,
        IReadOnlyList<Mesh?> meshes,
        Matrix4x4[] bindPoses,
        IReadOnlyList<Vector4>? rects,
        SceneObject? customParent,
        string name) =>
        baseBone.Object.Scene.Create(name, customParent ?? baseBone.Parent?.Object)
            .Add<SkinRenderer>(skin => CombineFast(skin, bones, meshes, bindPoses, rects));

    /// <param name="skinnedMeshRenderer">The renderer that shows the new mesh from then on.</param>
    /// <param name="meshes">The parts; null for a missing one.</param>
    /// <param name="bindPoses">Bind poses of the new mesh. Parts with other bind poses are moved to fit.</param>
    /// <param name="uvs">Position of each part's texture in the common one: left, top, width, height.</param>
    public static void CombineFast(
        SkinRenderer skinnedMeshRenderer,
        IReadOnlyList<Transform> bones,
        IReadOnlyList<Mesh?> meshes,
        Matrix4x4[] bindPoses,
        IReadOnlyList<Vector4>? uvs = null)
    {
        if (meshes.Count == 0)
            return;
        var parts = new List<Part>();
        for (var i = 0; i < meshes.Count; i++)
            if (meshes[i] is { } mesh)
                parts.Add(new Part(mesh, uvs?[i] ?? wholeTexture));
        skinnedMeshRenderer.Show(Combine(parts, bindPoses), bones);
    }

    /// <summary>Binds the target skin to the bones below a parent that have the names of the source skin's bones.</summary>
    public static void UpdateMeshBones(Transform boneParent, SkinRenderer sourceMeshRenderer, SkinRenderer targetMeshRenderer)
    {
        if (targetMeshRenderer.Mesh is not { } mesh)
            return;
        // A missing bone is replaced by the parent.
        targetMeshRenderer.Show(mesh, [.. sourceMeshRenderer.Bones.Select(bone => Find(boneParent, bone.Object.Name) ?? boneParent)]);
    }

    static Transform? Find(Transform parent, string name) =>
        parent.Object.Name == name
            ? parent
            : parent.Children.Select(child => Find(child, name)).FirstOrDefault(static found => found is not null);

    static Mesh Combine(List<Part> parts, Matrix4x4[] bindPoses)
    {
        var triangles = new List<int>();
        var start = 0;
        foreach (var (part, _) in parts)
        {
            triangles.AddRange(part.Triangles.Select(corner => corner + start));
            start += part.Positions.Length;
        }
        var mesh = new Mesh
        {
            Positions = [.. parts.SelectMany(part => PositionsOf(part.Mesh, bindPoses[0]))],
            Triangles = [.. triangles],
            Normals = Join(parts, static part => part.Mesh.Normals, Vector3.Zero),
            Tangents = Join(parts, static part => part.Mesh.Tangents, Vector4.Zero),
            Colors = Join(parts, static part => part.Mesh.Colors, Color.White),
            Bones = Join(parts, static part => part.Mesh.Bones, (byte)0),
            Uv = Join(parts, static part => UvOf(part.Mesh, part.Texture), Vector2.Zero),
            BindPoses = bindPoses,
            BlendShapes = [.. parts
                .SelectMany(static part => part.Mesh.BlendShapes)
                .Select(static shape => shape.Name).Distinct()
                .Select(name => ShapeOf(parts, name))],
        };
        mesh.RecalculateBounds();
        return mesh;
    }

    static Vector3[] PositionsOf(Mesh part, in Matrix4x4 bindPose)
    {
        if (part.BindPoses[0] == bindPose || !Matrix4x4.Invert(bindPose, out var built))
            return part.Positions;
        var move = part.BindPoses[0] * built;
        return Array.ConvertAll(part.Positions, position => Vector3.Transform(position, move));
    }

    static Vector2[] UvOf(Mesh part, Vector4 rect) =>
        Array.ConvertAll(part.Uv, uv => uv * new Vector2(rect.Z, rect.W) + new Vector2(rect.X, rect.Y));

    /// <summary>Combines a blend shape of all parts. Parts without this shape aren't changed by it.</summary>
    static BlendShape ShapeOf(List<Part> parts, string name)
    {
        return new BlendShape(
            name,
            new BlendShapeFrame(Weight: 1, Of(static f => f.Positions), Of(static f => f.Normals), Of(static f => f.Tangents)));

        Vector3[] Of(Func<BlendShapeFrame, Vector3[]> deltasOf) =>
            Join(
                parts,
                part => Array.Find(part.Mesh.BlendShapes, shape => shape.Name == name) is { Frames: [.., var last] } ? deltasOf(last) : [],
                Vector3.Zero);
    }

    /// <summary>Joins the values of all parts. The result is empty if no part has any.</summary>
    static T[] Join<T>(List<Part> parts, Func<Part, T[]> valuesOf, T missing)
    {
        T[][] values = [.. parts.Select(valuesOf)];
        if (values.All(static part => part.Length == 0))
            return [];
        return [.. parts.SelectMany((part, i) =>
            values[i].Length > 0 ? values[i] : Enumerable.Repeat(missing, part.Mesh.Positions.Length))];
    }
}
