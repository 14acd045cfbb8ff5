using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Things to draw that are added again for every picture, such as a crowd. They are drawn like scene objects, with shadows and in mirrors,
/// with one call for each mesh and material.
/// </summary>
public sealed class LooseRows
{
    internal record struct Row(
        Mesh Mesh,
        Material Material,
        Matrix4x4 Place,
        int Layers,
        int ShadowLayers,
        uint Tint,
        float Value,
        float Seed,
        uint Flags)
    {
        public bool HasTwoSidedShadow;
        public Bounds? CullingBounds;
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
        Color? tint = null,
        float? value = null,
        float seed = 0,
        uint flags = 0)
    {
        if (value is not null)
            flags |= ObjectData.HasOwnValue;
        Append(mesh, material, place, layer, tint, value ?? 0, seed, flags);
    }

    /// <summary>Adds a figure, for materials with <see cref="Shaders.Figure"/>.</summary>
    public void Add(Mesh mesh, Material material, in Matrix4x4 place, in FigurePose pose, int layer = 0, Color? tint = null)
    {
        var standing = new ObjectData();
        standing.SetPose(pose);
        Append(mesh, material, place, layer, tint, standing.Value, standing.Seed, standing.Flags);
    }

    /// <summary>Adds the second or a further sub-mesh of a renderer.</summary>
    internal void AddPart(MeshRenderer r, int part)
    {
        var material = r.FurtherMaterials[part - 1];
        var flags = r.ReceivesShadow ? 0 : ObjectData.NoShadowOnIt;
        ref var row = ref Append(r.Mesh!.Part(part), material, r.Transform.World, r.Object.Layer, null, 0, 0, flags);
        (row.Layers, row.ShadowLayers) = RenderTable.LayersOf(r.Object.Layer, r.ShadowCasting, material);
        row.HasTwoSidedShadow = r.ShadowCasting == ShadowCastingMode.TwoSided;
        row.CullingBounds = r.CullingBounds;
    }

    ref Row Append(
        Mesh mesh,
        Material material,
        in Matrix4x4 place,
        int layer,
        Color? tint,
        float value,
        float seed,
        uint flags)
    {
        if (Count == rows.Length)
            Array.Resize(ref rows, Math.Max(256, Count * 2));
        if (tint is not null)
            flags |= ObjectData.HasOwnTint;
        var (layers, shadowLayers) = RenderTable.LayersOf(layer, ShadowCastingMode.On, material);
        ref var row = ref rows[Count++];
        row = new Row(mesh, material, place, layers, shadowLayers, tint?.ToBytes() ?? uint.MaxValue, value, seed, flags);
        return ref row;
    }
}
