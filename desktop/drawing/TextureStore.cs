/*
 * Keeps a copy on the graphics card for each texture object. Bind looks up the copy and first
 * uploads the bytes if the versions differ, so a change costs nothing until the texture is used.
 * Textures that a camera fills have a multisampled target instead, which TargetOf creates and Bind
 * then reads. Null or destroyed textures, and targets not yet created, appear as a white texel.
 * Copies of destroyed textures stay until Tidy is called.
 */
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>The copies of textures on the graphics card. They are created and updated when they are used.</summary>
sealed unsafe class TextureStore
{
    sealed class Copy
    {
        public uint Id;
        public int Version;
        public MultisampledTarget? Target;
    }

    readonly GL gl;
    readonly Dictionary<Texture, Copy> copies = [];
    readonly List<Texture> gone = [];
    readonly uint white;

    public TextureStore(GL gl)
    {
        this.gl = gl;
        white = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, white);
        var texel = uint.MaxValue;
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, 1, 1, 0, PixelFormat.Rgba, PixelType.UnsignedByte, &texel);
        SetSampling(smooth: false, mipmaps: false, repeats: false);
    }

    public void Bind(TextureUnitOf unit, Texture? texture)
    {
        // The unit must be chosen first: IdOf may upload, which binds the texture to the active
        // unit and would otherwise replace another unit's texture.
        gl.ActiveTexture(TextureUnit.Texture0 + (int)unit);
        gl.BindTexture(TextureTarget.Texture2D, texture is null || texture.IsDestroyed ? white : IdOf(texture));
    }

    uint IdOf(Texture texture)
    {
        // A version one lower than the texture's forces the first upload. With equal versions,
        // IdOf would return the Id 0, which is no texture.
        if (!copies.TryGetValue(texture, out var copy))
            copies[texture] = copy = new Copy { Version = texture.Version - 1 };
        if (texture.IsRenderTarget)
            return copy.Target?.Picture.Color ?? white;
        if (copy.Version != texture.Version)
            Upload(texture, copy);
        return copy.Id;
    }

    /// <summary>The picture into which a camera draws to fill the texture.</summary>
    public MultisampledTarget TargetOf(Texture texture, int samples)
    {
        if (!copies.TryGetValue(texture, out var copy))
            copies[texture] = copy = new Copy();
        // A different sample count replaces the target and disposes the old one, so callers
        // shouldn't keep the result between calls.
        if (copy.Target?.Samples == samples)
            return copy.Target;
        copy.Target?.Dispose();
        return copy.Target = new MultisampledTarget(gl, texture.Width, texture.Height, samples, InternalFormat.Rgba8);
    }

    void Upload(Texture texture, Copy copy)
    {
        var isNew = copy.Id == 0;
        if (isNew)
            copy.Id = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, copy.Id);
        // Rows are packed without gaps. With the default alignment of 4, an R16 row of 3 texels
        // would be read as 8 bytes instead of 6.
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        var (inner, format, type, texelSize) = LayoutOf(texture.Format);
        // Both rows are inclusive. For rows 2 to 4 of an Rgba8 picture 100 wide, 3 rows are sent,
        // from byte 2 * 100 * 4 = 800.
        var (first, last) = texture.ChangedRows;
        // The upload reads through a raw pointer, so a short array would be read past its end.
        if (texture.Bytes.Length < texture.Width * texture.Height * texelSize)
        {
            Log.WarnOnce($"The picture '{texture.Name}' has too few bytes for {texture.Width}x{texture.Height}.");
            copy.Version = texture.Version;
            return;
        }
        fixed (byte* p = texture.Bytes)
        {
            // If there were several changes since the last upload, other rows may have changed too. So everything is uploaded.
            if (isNew || first > last || copy.Version != texture.Version - 1)
                gl.TexImage2D(TextureTarget.Texture2D, 0, inner, (uint)texture.Width,
                    (uint)texture.Height, 0, format, type, p);
            else
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)(last - first + 1), format,
                    type, p + first * texture.Width * texelSize);
        }
        // The upload writes only level 0, so the smaller levels must be computed again after each
        // change.
        if (texture.HasMipmaps)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        if (isNew)
            SetSampling(texture.IsSmooth, texture.HasMipmaps, texture.Repeats);
        copy.Version = texture.Version;
    }

    static (InternalFormat, PixelFormat, PixelType, int TexelSize) LayoutOf(TextureFormat format) => format switch
    {
        TextureFormat.R16 => (InternalFormat.R16, PixelFormat.Red, PixelType.UnsignedShort, 2),
        TextureFormat.Rgba32F => (InternalFormat.Rgba32f, PixelFormat.Rgba, PixelType.Float, 16),
        _ => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte, 4),
    };

    /// <summary>
    /// Applies to the texture bound to the active unit. The mipmap filter is used only if there are
    /// smaller levels, because a texture without them would be incomplete and couldn't be sampled.
    /// </summary>
    void SetSampling(bool smooth, bool mipmaps, bool repeats)
    {
        var near = smooth ? GLEnum.Linear : GLEnum.Nearest;
        var wrap = repeats ? GLEnum.Repeat : GLEnum.ClampToEdge;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)(mipmaps ? GLEnum.LinearMipmapLinear : near));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)near);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)wrap);
    }

    /// <summary>Deletes the copies of destroyed textures.</summary>
    public void Tidy()
    {
        // Keys are collected first, so that the dictionary isn't changed while it is enumerated.
        foreach (var texture in copies.Keys)
            if (texture.IsDestroyed)
                gone.Add(texture);
        foreach (var texture in gone)
        {
            var copy = copies[texture];
            if (copy.Id != 0)
                gl.DeleteTexture(copy.Id);
            copy.Target?.Dispose();
            copies.Remove(texture);
        }
        gone.Clear();
    }
}
