using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Things to draw that are no scene objects, told anew for every picture: crowds, for example. They are drawn like all others, with
/// shadows and in mirrors, one call for each mesh and material.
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

    /// <summary>Whoever adds rows clears them first, once a frame.</summary>
    public void Clear()
    {
        rows.AsSpan(0, Count).Clear();
        Count = 0;
    }

    /// <param name="tint">Over the material's colour; null leaves that.</param>
    /// <param name="value">What the material's shader makes of an object's own value; null leaves the material's.</param>
    /// <param name="seed">0 to 1, picks a variant.</param>
    /// <param name="flags">Further bits for the shader, above those of <see cref="ObjectData"/>.</param>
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

    /// <summary>For materials with <see cref="Shaders.Figure"/>.</summary>
    public void Add(Mesh mesh, Material material, in Matrix4x4 place, in FigurePose pose, int layer = 0, Color? tint = null)
    {
        var standing = new ObjectData();
        standing.Stand(pose);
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
        rows[Count++] = new Row(mesh, material, place, layers, castsShadow && RenderTable.ThrowsShadow(material) ? layers : 0,
            tint?.ToBytes() ?? uint.MaxValue, value, seed, flags);
    }
}
