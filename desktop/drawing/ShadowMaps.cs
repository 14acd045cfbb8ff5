/*
 * Allocates one square depth texture array and a framebuffer for each of its layers, so that the
 * scene can be drawn layer by layer and the results sampled as a single texture. The constructor
 * creates everything at a fixed size. A caller then binds a layer, which also empties it, draws
 * into it, and goes on to the next.
 */
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Pictures of the scene's depth seen from the sun. There is one layer for each range of distance from the camera.</summary>
sealed unsafe class ShadowMaps : IDisposable
{
    readonly GL gl;
    readonly uint texture;
    readonly uint[] framebuffers;

    public ShadowMaps(GL gl, int size, int layers)
    {
        this.gl = gl;
        Size = size;
        texture = gl.GenTexture();
        const TextureTarget target = TextureTarget.Texture2DArray;
        gl.BindTexture(target, texture);
        gl.TexImage3D(target, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, (uint)layers, 0,
            PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        gl.TexParameter(target, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
        gl.TexParameter(target, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        // Mirrors also show places outside the maps. Those are drawn without shadow.
        gl.TexParameter(target, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToBorder);
        gl.TexParameter(target, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToBorder);
        ReadOnlySpan<float> sunny = [1, 1, 1, 1];
        gl.TexParameter(target, TextureParameterName.TextureBorderColor, sunny);
        // Lookups return the result of a comparison instead of the depth. A point passes if its
        // depth is at most the stored one, so the border's 1 lets depths up to 1 pass.
        gl.TexParameter(target, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        gl.TexParameter(target, TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);

        framebuffers = new uint[layers];
        for (var i = 0; i < layers; i++)
        {
            framebuffers[i] = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffers[i]);
            gl.FramebufferTextureLayer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, texture, 0, i);
            // These framebuffers have only a depth attachment, so there is no colour to write or
            // read.
            gl.DrawBuffer(DrawBufferMode.None);
            gl.ReadBuffer(ReadBufferMode.None);
        }
    }

    public int Size { get; }
    public int Layers => framebuffers.Length;
    public uint Texture => texture;

    /// <summary>
    /// The framebuffer and viewport stay set afterwards, so the next pass must set its own.
    /// Clearing works only while depth writes are on.
    /// </summary>
    public void Bind(int layer)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffers[layer]);
        gl.Viewport(0, 0, (uint)Size, (uint)Size);
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    public void Dispose()
    {
        foreach (var framebuffer in framebuffers)
            gl.DeleteFramebuffer(framebuffer);
        gl.DeleteTexture(texture);
    }
}
