/*
 * Owns a framebuffer and the textures attached to it, which are multisampled if Samples is above
 * 1. After Bind and drawing, the picture leaves through Read, ResolveTo or EnlargeToWindow, or is
 * used as a texture by its id. An id of 0 means that the attachment doesn't exist. Size and sample
 * count stay fixed, so a change of either needs a new target.
 */
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>A framebuffer with colour, depth or both. Its edges are smooth if there are several samples per pixel.</summary>
sealed unsafe class RenderTarget : IDisposable
{
    /// <summary>The id of the window's own framebuffer.</summary>
    public const uint Window = 0;

    readonly GL gl;
    uint framebuffer, color, depth;

    public RenderTarget(GL gl, int width, int height, InternalFormat? colorFormat, int samples = 1, bool hasDepth = true)
    {
        this.gl = gl;
        // Attach reads these three values and attaches to the bound framebuffer, so they are set
        // and the framebuffer is bound before it is called.
        Width = width;
        Height = height;
        Samples = samples;
        framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        if (colorFormat is { } format)
            color = Attach(FramebufferAttachment.ColorAttachment0, format, GLEnum.Linear);
        if (hasDepth)
            depth = Attach(FramebufferAttachment.DepthStencilAttachment, InternalFormat.Depth24Stencil8, GLEnum.Nearest);
        // Checked after both attachments are in place, since a driver can accept each format and
        // still refuse the combination.
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete)
            throw new StartFailure($"The graphics driver refused a {width}x{height} picture: {status}.");
    }

    public int Width { get; }
    public int Height { get; }
    public int Samples { get; }
    public uint Color => color;
    public uint Depth => depth;
    public uint Framebuffer => framebuffer;

    uint Attach(FramebufferAttachment where, InternalFormat format, GLEnum filter)
    {
        var texture = gl.GenTexture();
        var target = Samples > 1 ? TextureTarget.Texture2DMultisample : TextureTarget.Texture2D;
        gl.BindTexture(target, texture);
        // Multisampled textures have no filter or wrap settings, so those are set in the other
        // branch. The last argument fixes the sample positions, which must be the same for colour
        // and depth in one framebuffer.
        if (Samples > 1)
            gl.TexImage2DMultisample(target, (uint)Samples, format, (uint)Width, (uint)Height, true);
        else
        {
            // No pixels are uploaded, but OpenGL still checks that the pixel format suits the
            // internal one, and refuses RGBA for a depth texture.
            var isDepth = where == FramebufferAttachment.DepthStencilAttachment;
            gl.TexImage2D(target, 0, format, (uint)Width, (uint)Height, 0, isDepth ? PixelFormat.DepthStencil : PixelFormat.Rgba,
                isDepth ? PixelType.UnsignedInt248 : PixelType.UnsignedByte, null);
            // Only level 0 is filled. The default filter expects smaller levels too, and without
            // them the texture couldn't be sampled.
            gl.TexParameter(target, TextureParameterName.TextureMinFilter, (int)filter);
            gl.TexParameter(target, TextureParameterName.TextureMagFilter, (int)filter);
            gl.TexParameter(target, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
            gl.TexParameter(target, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        }
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, where, target, texture, 0);
        return texture;
    }

    public void Bind()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        // The viewport isn't part of a framebuffer, so without this line the size of the previous
        // target would stay in force.
        gl.Viewport(0, 0, (uint)Width, (uint)Height);
    }

    /// <summary>Reads the picture, with four bytes per pixel. It waits for the graphics card, which is slow.</summary>
    public byte[] Read()
    {
        // Needs one sample per pixel, since OpenGL doesn't read pixels from a multisampled
        // framebuffer. Rows of four-byte pixels need no padding under the default alignment: 3
        // pixels take 12 bytes.
        var pixels = new byte[Width * Height * 4];
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        fixed (byte* p = pixels)
            gl.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        return pixels;
    }

    /// <summary>Averages the samples, and writes the result to a target of the same size with one sample per pixel.</summary>
    public void ResolveTo(RenderTarget plain, bool withDepth)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, plain.framebuffer);
        // A multisampled blit needs source and destination of equal size, and depth can only be
        // copied with Nearest. Afterwards the plain target is the one bound for drawing.
        Copy(ClearBufferMask.ColorBufferBit);
        if (withDepth)
            Copy(ClearBufferMask.DepthBufferBit);

        void Copy(ClearBufferMask part) =>
            gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, plain.Width, plain.Height, part, BlitFramebufferFilter.Nearest);
    }

    /// <summary>
    /// Stretches the colour to the window, so 640 by 360 becomes 1280 by 720 with blended pixels.
    /// OpenGL allows this change of size just for a source with one sample per pixel. The window
    /// stays bound for what is drawn next.
    /// </summary>
    public void EnlargeToWindow(int width, int height)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, Window);
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Window);
        gl.Viewport(0, 0, (uint)width, (uint)height);
    }

    public void Dispose()
    {
        gl.DeleteFramebuffer(framebuffer);
        if (color != 0)
            gl.DeleteTexture(color);
        if (depth != 0)
            gl.DeleteTexture(depth);
        // With the ids at 0, a second Dispose does nothing. Otherwise it could delete newer
        // objects to which OpenGL gave the same ids.
        framebuffer = 0;
        color = 0;
        depth = 0;
    }
}
