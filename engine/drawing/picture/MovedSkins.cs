using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>
/// The meshes whose bones are scene objects. For each picture, the poses of the bones are written to a texture with the layout of a <see
/// cref="PoseTexture"/>. So the meshes are drawn like all other figures.
/// </summary>
sealed class MovedSkins
{
    readonly List<SkinRenderer> skins = [];
    readonly Material material = new(Shaders.Figure) { Name = "Moved skins" };
    Texture? texture;

    public LooseRows Rows { get; } = new();

    public void Add(SkinRenderer skin)
    {
        if (skin.IsListed)
            return;
        skin.IsListed = true;
        skins.Add(skin);
    }

    public void Remove(SkinRenderer skin)
    {
        if (!skin.IsListed)
            return;
        skin.IsListed = false;
        skins.Remove(skin);
    }

    public void Refresh()
    {
        Rows.Clear();
        var needed = 0;
        foreach (var skin in skins)
            if (skin is { IsVisible: true, Mesh: not null })
                needed += skin.Bones.Count * PoseTexture.TexelsPerBone;
        if (needed == 0)
            return;
        MakeRoom(needed);
        var texels = MemoryMarshal.Cast<byte, Vector4>(texture!.Bytes.AsSpan());
        var start = 0;
        foreach (var skin in skins)
        {
            if (skin is not { IsVisible: true, Mesh: { } mesh })
                continue;
            var matrix = Matrix4x4.CreateTranslation(skin.Bones[0].Position + mesh.BindPoses[0].Translation);
            Rows.Add(mesh, material, matrix, new FigurePose(start, start, 0), skin.Object.Layer, skin.Tint);
            start = Write(skin, mesh, matrix.Translation, texels, start);
        }
        texture.Changed(0, Math.Min(start, PoseTexture.Height) - 1);
    }

    /// <summary>Writes the poses of all bones. Returns the index after the last pixel written.</summary>
    int Write(SkinRenderer skin, Mesh mesh, Vector3 origin, Span<Vector4> texels, int at)
    {
        Span<Vector4> rows = stackalloc Vector4[PoseTexture.TexelsPerBone];
        for (var i = 0; i < skin.Bones.Count; i++)
        {
            var bone = mesh.BindPoses[i] * skin.Bones[i].World;
            bone.Translation -= origin;
            PoseTexture.ToTexels(bone, rows);
            foreach (var row in rows)
                texels[PoseTexture.IndexOf(at++, texture!.Width)] = row;
        }
        return at;
    }

    void MakeRoom(int needed)
    {
        var columns = (needed + PoseTexture.Height - 1) / PoseTexture.Height;
        if (texture is not null && texture.Width >= columns)
            return;
        texture?.Destroy();
        texture = PoseTexture.Make(columns);
        material.SetTexture("_AnimTex", texture);
    }
}
