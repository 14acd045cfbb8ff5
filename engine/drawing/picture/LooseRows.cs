using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Things to draw that are added again for every picture, such as a crowd. They are drawn like scene objects, with shadows and in mirrors,
/// with one call for each mesh and material.
/// </summary>
public sealed class LooseRows
{
    internal struct Row
    {
        public Mesh Mesh;
        public Material Material;

        /// <summary>The renderer of which this is a further sub-mesh, or null.</summary>
        public MeshRenderer? Renderer;
        public int Layer;
        public ObjectData Data;
    }

    Row[] rows = [];

    public int Count { get; private set; }
    internal ReadOnlySpan<Row> All => rows.AsSpan(0, Count);

    /// <summary>Removes all rows. Call it once a frame before adding the new ones.</summary>
    public void Clear()
    {
        rows.AsSpan(0, Count).Clear();
        Count = 0;
    }

    /// <param name="tint">Overrides the material's colour; null keeps it.</param>
    /// <param name="value">The object's own value, whose meaning depends on the shader; null keeps the material's.</param>
    /// <param name="seed">A number from 0 to 1 that chooses a variant.</param>
    /// <param name="flags">Further bits for the shader, beside those of <see cref="ObjectData"/>.</param>
    public void Add(
        Mesh mesh,
        Material material,
        in Matrix4x4 place,
        int layer = 0,
        in Color? tint = null,
        float? value = null,
        float seed = 0,
        uint flags = 0)
    {
        ref var data = ref Append(mesh, material, place, layer, tint).Data;
        data.Seed = seed;
        data.Flags |= flags;
        if (value is null)
            return;
        data.Value = value.Value;
        data.Flags |= ObjectData.HasOwnValue;
    }

    /// <summary>Adds a figure, for materials with <see cref="Shaders.Figure"/>.</summary>
    public void Add(Mesh mesh, Material material, in Matrix4x4 place, in FigurePose pose, int layer = 0, in Color? tint = null)
    {
        ref var data = ref Append(mesh, material, place, layer, tint).Data;
        data.SetPose(pose);
        data.Scale(pose.Size);
    }

    /// <summary>Adds the second or a further sub-mesh of a renderer.</summary>
    internal void AddPart(MeshRenderer r, int part)
    {
        ref var row = ref Append(r.Mesh!.Part(part), r.FurtherMaterials[part - 1], r.Transform.World, r.Object.Layer, null);
        row.Renderer = r;
        row.Data.Flags = r.ReceivesShadow ? 0 : ObjectData.NoShadowOnIt;
    }

    ref Row Append(Mesh mesh, Material material, in Matrix4x4 place, int layer, in Color? tint)
    {
        if (Count == rows.Length)
            Array.Resize(ref rows, Math.Max(256, Count * 2));
        ref var row = ref rows[Count++];
        row.Mesh = mesh;
        row.Material = material;
        row.Layer = layer;
        row.Data.Place(place);
        row.Data.Tint = tint?.ToBytes() ?? uint.MaxValue;
        if (tint is not null)
            row.Data.Flags = ObjectData.HasOwnTint;
        return ref row;
    }
}
