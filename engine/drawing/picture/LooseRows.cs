using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Things to draw that aren't scene objects, such as a crowd. They are added again for every picture. They are drawn like all others, with
/// shadows and in mirrors, with one call for each mesh and material.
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
        uint Flags);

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
        uint flags = 0,
        bool castsShadow = true)
    {
        if (value is not null)
            flags |= ObjectData.HasOwnValue;
        Append(mesh, material, place, layer, tint, value ?? 0, seed, flags, castsShadow);
    }

    /// <summary>Adds a figure, for materials with <see cref="Shaders.Figure"/>.</summary>
    public void Add(Mesh mesh, Material material, in Matrix4x4 place, in FigurePose pose, int layer = 0, Color? tint = null)
    {
        var standing = new ObjectData();
        standing.SetPose(pose);
        Append(mesh, material, place, layer, tint, standing.Value, standing.Seed, standing.Flags, castsShadow: true);
    }

    void Append(
        Mesh mesh,
        Material material,
        in Matrix4x4 place,
        int layer,
        Color? tint,
        float value,
        float seed,
        uint flags,
        bool castsShadow)
    {
        if (Count == rows.Length)
            Array.Resize(ref rows, Math.Max(256, Count * 2));
        if (tint is not null)
            flags |= ObjectData.HasOwnTint;
        var layers = 1 << layer;
        rows[Count++] = new Row(mesh, material, place, layers, castsShadow && RenderTable.CastsShadow(material) ? layers : 0,
            tint?.ToBytes() ?? uint.MaxValue, value, seed, flags);
    }
}
