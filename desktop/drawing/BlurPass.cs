using System.Numerics;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Creates a small blurred copy of a picture: of its bright parts, for the glow round them, or of the whole picture behind a menu.
/// </summary>
sealed class BlurPass(GL gl, int shrink = 4, InternalFormat format = InternalFormat.R11fG11fB10f)
{
    readonly ShaderProgram program = new(gl, "blur.glsl");
    readonly uint empty = gl.GenVertexArray();
    RenderTarget? first, second;

    /// <summary>Returns the blurred texture. Pixels darker than <paramref name="threshold"/> are left out.</summary>
    public uint Blur(RenderTarget picture, float threshold, float width, int rounds)
    {
        var w = Math.Max(1, picture.Width / shrink);
        var h = Math.Max(1, picture.Height / shrink);
        if (first?.Width != w || first.Height != h)
        {
            first?.Dispose();
            second?.Dispose();
            first = new RenderTarget(gl, w, h, format, hasDepth: false);
            second = new RenderTarget(gl, w, h, format, hasDepth: false);
        }
        program.Use();
        gl.BindVertexArray(empty);
        var source = picture.Color;
        for (var i = 0; i < rounds; i++)
        {
            Step(source, first, new Vector2(width * (i + 1) / w, 0), i == 0 ? threshold : 0);
            Step(first.Color, second!, new Vector2(0, width * (i + 1) / h), 0);
            source = second!.Color;
        }
        return source;
    }

    void Step(uint source, RenderTarget target, Vector2 step, float threshold)
    {
        target.Bind();
        gl.ActiveTexture(TextureUnit.Texture0 + (int)TextureUnitOf.picture);
        gl.BindTexture(TextureTarget.Texture2D, source);
        program.Set("step", step);
        program.Set("threshold", threshold);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }
}
