using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>
/// All poses of many clips, for shaders to look up. A pose has three texels for each bone: the rows of the matrix that takes a vertex from
/// where the mesh was built to where the bone has it. Texels go down a column, then on at the top of the next one.
/// </summary>
public sealed class PoseTexture
{
    /// <summary>The shaders know it too. Every graphics card takes that many rows.</summary>
    public const int Height = 4096;
    public const int TexelsPerBone = 3;

    readonly List<Vector4> texels = [];

    /// <summary>The clip's first texel. Its poses follow each other without gaps.</summary>
    public int Add(Skeleton skeleton, AnimationClip clip)
    {
        var start = texels.Count;
        Span<Matrix4x4> places = stackalloc Matrix4x4[skeleton.Count];
        foreach (var pose in clip.Frames)
        {
            skeleton.Place(pose, places);
            for (var i = 0; i < places.Length; i++) Add(Matrix4x4.CreateTranslation(-skeleton.Bones[i].RestPosition) * places[i]);
        }
        return start;
    }

    void Add(in Matrix4x4 m)
    {
        texels.Add(new Vector4(m.M11, m.M21, m.M31, m.M41));
        texels.Add(new Vector4(m.M12, m.M22, m.M32, m.M42));
        texels.Add(new Vector4(m.M13, m.M23, m.M33, m.M43));
    }

    public Texture ToTexture()
    {
        var width = Math.Max(1, (texels.Count + Height - 1) / Height);
        var bytes = new byte[width * Height * 16];
        var picture = MemoryMarshal.Cast<byte, Vector4>(bytes.AsSpan());
        for (var i = 0; i < texels.Count; i++) picture[i % Height * width + i / Height] = texels[i];
        return new Texture(width, Height, TextureFormat.Rgba32F) { Name = "Poses", IsSmooth = false, Bytes = bytes };
    }
}
