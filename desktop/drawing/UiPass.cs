/*
 * Draws a picture of indexed, blended triangles, with a texture and a clip rectangle for each
 * draw. The public Draw compares the picture and its version with what was last sent, writes both
 * buffers if either differs, sets the shared state, and passes each entry to the private Draw.
 * After drawing, blending and the scissor test are off and culling is on, but the depth test stays
 * off.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Draws the interface over the finished picture. Triangles are uploaded only if they have changed, or if other ones were drawn last.
/// </summary>
sealed unsafe class UiPass
{
    readonly GL gl;
    readonly TextureStore textures;
    readonly ShaderProgram program;
    readonly StreamBuffer<UiVertex> vertices;
    readonly StreamBuffer<int> indices;
    readonly uint array;
    UiPicture? sent;
    int version;

    public UiPass(GL gl, TextureStore textures)
    {
        this.gl = gl;
        this.textures = textures;
        program = new ShaderProgram(gl, "ui.glsl");
        vertices = new StreamBuffer<UiVertex>(gl, BufferTargetARB.ArrayBuffer);
        indices = new StreamBuffer<int>(gl, BufferTargetARB.ElementArrayBuffer);
        // The vertex array must be bound before the buffers, because it records the index buffer
        // and the attribute pointers.
        gl.BindVertexArray(array = gl.GenVertexArray());
        vertices.Bind();
        indices.Bind();
        var size = (uint)sizeof(UiVertex);
        for (uint i = 0; i < 3; i++)
            gl.EnableVertexAttribArray(i);
        // These offsets must match UiVertex: two floats at 0, two at 8, and four bytes at 16,
        // which reach the shader as 0 to 1.
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, size, (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, size, (void*)8);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)16);
    }

    /// <summary>Draws to the current framebuffer, which must have the given size. Returns the number of draw calls.</summary>
    public int Draw(UiPicture picture, Vector2 size)
    {
        if (picture.Draws.Count == 0)
            return 0;
        // This also comes before the writes, since binding the index buffer changes whichever
        // vertex array is bound.
        gl.BindVertexArray(array);
        if (sent != picture || version != picture.Version)
        {
            sent = picture;
            version = picture.Version;
            vertices.Write(CollectionsMarshal.AsSpan(picture.Vertices));
            indices.Write(CollectionsMarshal.AsSpan(picture.Indices));
        }
        program.Use();
        program.Set("size", size);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha);
        gl.Enable(EnableCap.ScissorTest);
        foreach (var draw in picture.Draws)
            Draw(draw, size);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
        return picture.Draws.Count;
    }

    void Draw(in UiDraw draw, Vector2 size)
    {
        var low = Vector2.Clamp(new Vector2(draw.Clip.X, draw.Clip.Y), Vector2.Zero, size);
        // Clamping to low keeps the size from being negative, which the casts to uint would make
        // huge.
        var high = Vector2.Clamp(new Vector2(draw.Clip.Z, draw.Clip.W), low, size);
        if (low.X >= high.X || low.Y >= high.Y)
            return;
        // Rounds outwards to include partly covered pixels: 10.4 to 20.2 starts at 10 with a width
        // of 21 - 10 = 11.
        gl.Scissor((int)low.X, (int)low.Y, (uint)(MathF.Ceiling(high.X) - (int)low.X), (uint)(MathF.Ceiling(high.Y) - (int)low.Y));
        textures.Bind(TextureUnitOf.picture, draw.Texture);
        // The last argument is an offset in bytes into the index buffer, not an address:
        // FirstIndex 6 gives 24.
        gl.DrawElements(
            PrimitiveType.Triangles,
            (uint)draw.IndexCount,
            DrawElementsType.UnsignedInt,
            (void*)(draw.FirstIndex * sizeof(int)));
    }
}
