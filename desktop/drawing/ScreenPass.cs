using System.Numerics;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Copies the finished 3D picture to the window, with tone mapping, glow, and the chosen <see cref="ScreenEffects"/>.</summary>
sealed class ScreenPass(GL gl)
{
    [Flags]
    enum Parts
    {
        None = 0, Bloom = 1, Blur = 2, Grading = 4, Vignette = 8, Outline = 16, Chromatic = 32, Streaks = 64,
    }

    const float GlowThreshold = 0.95f;

    readonly BlurPass blur = new(gl);
    readonly Dictionary<Parts, ShaderProgram> programs = [];
    readonly uint empty = gl.GenVertexArray();
    RenderTarget? finished;

    /// <summary>Whether the view's effects need the depth of the picture. Only the outline does.</summary>
    public static bool NeedsDepth(View view) => view.Effects is { IsOn: true, Outline: true };

    /// <summary>
    /// Draws the picture to the window. PERF: without a graphics card, effects cost time for every pixel. So a picture that is smaller than
    /// the window gets its effects before it is enlarged.
    /// </summary>
    public void Draw(Picture frame, View view, RenderTarget picture, int width, int height)
    {
        if (picture.Width == width && picture.Height == height)
        {
            Finish(frame, view, picture, RenderTarget.Window, width, height);
            return;
        }
        if (finished?.Width != picture.Width || finished.Height != picture.Height)
        {
            finished?.Dispose();
            finished = new RenderTarget(gl, picture.Width, picture.Height, InternalFormat.Rgba8, hasDepth: false);
        }
        Finish(frame, view, picture, finished.Framebuffer, finished.Width, finished.Height);
        finished.EnlargeToWindow(width, height);
    }

    void Finish(Picture frame, View view, RenderTarget picture, uint framebuffer, int width, int height)
    {
        var parts = PartsOf(frame, view.Effects);
        var blurred = (parts & Parts.Blur) != 0 ? (view.Effects!.BlursFinely ? blur.Blur(picture, 0, 0.6f, 2) : blur.Blur(picture, 0, 1, 1))
            : (parts & Parts.Bloom) != 0 ? blur.Blur(picture, GlowThreshold, 1, 2) : 0;

        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        var program = ProgramOf(parts);
        program.Use();
        Bind(TextureUnitOf.picture, picture.Color);
        Bind(TextureUnitOf.blurred, blurred);
        Bind(TextureUnitOf.depthMap, picture.Depth);
        var (near, far) = DepthRange(view.Projection);
        program.Set("pixel", new Vector4(1f / picture.Width, 1f / picture.Height, near, far));
        program.Set("amounts", new Vector4(0.5f, view.Effects?.StreakStrength ?? 0, view.Effects?.Blur ?? 0, 0));
        program.Set("seconds", frame.Seconds);
        gl.BindVertexArray(empty);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    static Parts PartsOf(Picture frame, ScreenEffects? e)
    {
        var parts = frame.Quality.HasBloom ? Parts.Bloom : Parts.None;
        if (e is null)
            return parts;
        if (e is { CanBlur: true, Blur: > 0 })
            parts = Parts.Blur;
        if (!e.IsOn)
            return parts;
        if (e.Grading)
            parts |= Parts.Grading;
        if (e.Vignette)
            parts |= Parts.Vignette;
        if (e.Outline)
            parts |= Parts.Outline;
        if (e.ChromaticAberration)
            parts |= Parts.Chromatic;
        if (e.Streaks)
            parts |= Parts.Streaks;
        return parts;
    }

    ShaderProgram ProgramOf(Parts parts) => programs.TryGetValue(parts, out var program) ? program : programs[parts] = Make(parts);

    ShaderProgram Make(Parts parts)
    {
        var defines = Enum.GetValues<Parts>().Where(p => p != Parts.None && (parts & p) != 0).Select(p => p.ToString().ToUpperInvariant());
        return new ShaderProgram(gl, "screen.glsl", [.. defines]);
    }

    void Bind(TextureUnitOf unit, uint texture)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + (int)unit);
        gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    /// <summary>The distances of the near and far plane of a perspective matrix.</summary>
    static (float Near, float Far) DepthRange(in Matrix4x4 p) =>
        p.M34 == 0 ? (0, 1) : (p.M43 / (-1 - p.M33), p.M43 / (1 - p.M33));
}
