using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>
/// A texture with all poses of many clips, which shaders read. A pose has three pixels for each bone: the rows of the matrix that moves a
/// vertex from the rest pose to this pose. The pixels fill the texture column by column, from top to bottom.
/// </summary>
public sealed class PoseTexture
{
    /// <summary>The height of the texture, which the shaders also contain. Every graphics card supports it.</summary>
    public const int Height = 4096;
    public const int TexelsPerBone = 3;

    readonly List<Vector4> texels = [];

    /// <summary>Adds a clip, with its poses one after another. Returns the index of its first pixel.</summary>
    public int Add(Skeleton skeleton, AnimationClip clip)
    {
        var start = texels.Count;
        Span<Matrix4x4> places = stackalloc Matrix4x4[skeleton.Count];
        foreach (var pose in clip.Frames)
        {
            skeleton.Place(pose, places);
            for (var i = 0; i < places.Length; i++)
                Add(Matrix4x4.CreateTranslation(-skeleton.Bones[i].RestPosition) * places[i]);
        }
        return start;
    }

    void Add(in Matrix4x4 bone)
    {
        Span<Vector4> rows = stackalloc Vector4[TexelsPerBone];
        ToTexels(bone, rows);
        texels.AddRange(rows);
    }

    public Texture ToTexture()
    {
        var texture = Make(Math.Max(1, (texels.Count + Height - 1) / Height));
        var picture = MemoryMarshal.Cast<byte, Vector4>(texture.Bytes.AsSpan());
        for (var i = 0; i < texels.Count; i++)
            picture[IndexOf(i, texture.Width)] = texels[i];
        return texture;
    }

    internal static void ToTexels(in Matrix4x4 m, Span<Vector4> rows)
    {
        rows[0] = new Vector4(m.M11, m.M21, m.M31, m.M41);
        rows[1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
        rows[2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
    }

    internal static int IndexOf(int texel, int width) => texel % Height * width + texel / Height;

    internal static Texture Make(int width) =>
        new(width, Height, TextureFormat.Rgba32F) { Name = "Poses", IsSmooth = false, Bytes = new byte[width * Height * 16] };
}
