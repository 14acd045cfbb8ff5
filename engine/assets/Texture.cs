namespace Streethaul.Engine;

public enum TextureFormat
{
    /// <summary>Four bytes per pixel.</summary>
    Rgba8,

    /// <summary>One 16-bit value per pixel, which the game can read and write.</summary>
    R16,

    /// <summary>Four floats per pixel, for data that shaders read.</summary>
    Rgba32F,
}

/// <summary>A picture as plain bytes, with the top row first, or a target into which a camera draws.</summary>
public sealed class Texture(int width, int height, TextureFormat format = TextureFormat.Rgba8) : EngineObject
{
    public string Name = "";
    public int Width => width;
    public int Height => height;
    public TextureFormat Format => format;

    /// <summary>Whether a camera draws into the texture. Then <see cref="Bytes"/> is empty.</summary>
    public bool IsRenderTarget { get; init; }

    /// <summary>Samples per pixel with which a camera draws into the texture; 0 for as many as in the window.</summary>
    public int Samples { get; init; }
    public bool HasMipmaps { get; init; }
    public bool IsSmooth { get; init; } = true;
    public bool Repeats { get; init; }

    public byte[] Bytes = [];

    /// <summary>
    /// Called once with the picture that a camera has drawn into this target: four bytes per pixel, with the top row first.
    /// </summary>
    public Action<byte[]>? Drawn;
    public int Version { get; private set; }

    /// <summary>The rows that changed since the last upload. If the first is greater than the last, the whole picture changed.</summary>
    public (int First, int Last) ChangedRows { get; private set; } = (1, 0);

    /// <summary>Reads a PNG or JPEG file.</summary>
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
