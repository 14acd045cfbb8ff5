namespace Streethaul.Engine;

public enum TextureFormat
{
    /// <summary>Four bytes a texel.</summary>
    Rgba8,

    /// <summary>One 16-bit channel, readable and writable on the CPU.</summary>
    R16,

    /// <summary>Four floats a texel, for data that shaders read.</summary>
    Rgba32F,
}

/// <summary>A picture as plain bytes, rows from the top, or a target that a camera draws into.</summary>
public sealed class Texture(int width, int height, TextureFormat format = TextureFormat.Rgba8) : EngineObject
{
    public string Name = "";
    public int Width => width;
    public int Height => height;
    public TextureFormat Format => format;

    /// <summary>True when a camera fills it; then there are no bytes.</summary>
    public bool IsRenderTarget { get; init; }
    public bool HasMipmaps { get; init; }
    public bool IsSmooth { get; init; } = true;
    public bool Repeats { get; init; }

    public byte[] Bytes = [];

    /// <summary>Gets what a camera drew into this target, once: four bytes a pixel, rows from the top.</summary>
    public Action<byte[]>? Developed;
    public int Version { get; private set; }

    /// <summary>Rows that changed since the last upload; the whole picture when the first is greater than the last.</summary>
    public (int First, int Last) ChangedRows { get; private set; } = (1, 0);

    /// <summary>From the bytes of a PNG or JPEG file.</summary>
    public static Texture Decode(byte[] file)
    {
        var picture = StbImageSharp.ImageResult.FromMemory(file, StbImageSharp.ColorComponents.RedGreenBlueAlpha);
        return new Texture(picture.Width, picture.Height) { Bytes = picture.Data };
    }

    public void Changed()
    {
        ChangedRows = (1, 0);
        Version++;
    }

    public void Changed(int firstRow, int lastRow)
    {
        ChangedRows = (firstRow, lastRow);
        Version++;
    }

    public void Destroy() => MarkDestroyed();
}
