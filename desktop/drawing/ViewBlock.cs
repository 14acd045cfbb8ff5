/*
 * Gathers a view's camera, light, fog and shadow values into one struct, which shaders read as a
 * uniform block. Of computes the values and puts single numbers into the unused W of vectors.
 * ViewBuffer.Set then uploads the struct to binding point 0, where ShaderProgram also connects the
 * block. Draws read what was set last, so Set must come before the draws of each view.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>The data of a view for all shaders. The fields and their order must match view.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
struct ViewBlock
{
    /// <summary>
    /// Only matrices and four-part vectors are used, so there is no padding: 4 * 64 + 11 * 16 = 432
    /// bytes.
    /// </summary>
    public Matrix4x4 ViewProjection, Shadow0, Shadow1, Shadow2;
    public Vector4 Eye, Ahead, ToSun, Sun, SkyLight, GroundLight, SkyTop, Horizon, ShadowEnds, EyeOnScreen, Plan;

    /// <summary>The transformation from clip space to the texture coordinates and depth of a shadow map.</summary>
    static readonly Matrix4x4 toTexture = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);

    public readonly bool HasLampStreaks => ToSun.W > 0 && GroundLight.W > 0;

    public static ViewBlock Of(Picture picture, View view, Vector2 flip)
    {
        var light = picture.Light;
        var shadows = picture.Shadows;
        // The world size of a texel in the first shadow map, as an orthographic M11 is 2 / width.
        // With M11 = 0.05 and 2000 texels, it is 2 / 100 = 0.02.
        var texel = shadows.Count > 0 ? 2 / (shadows[0].Projection.M11 * picture.Quality.ShadowSize) : 0;
        // The fog's length is at least 1 in the divisor, so equal ends don't divide by zero. Fog
        // from 100 to 400 gives 3 / 300 = 0.01.
        return new ViewBlock
        {
            ViewProjection = view.ViewProjection * Matrix4x4.CreateScale(flip.X, flip.Y, 1),
            Shadow0 = Shadow(shadows, 0),
            Shadow1 = Shadow(shadows, 1),
            Shadow2 = Shadow(shadows, 2),
            Eye = new Vector4(view.Eye, view.IsOrthographic ? 1 : 0),
            Ahead = new Vector4(Vector3.Transform(Vector3.UnitZ, view.Rotation), picture.Seconds),
            ToSun = new Vector4(light.Direction, light.Lamps),
            Sun = new Vector4(light.Sun, texel),
            SkyLight = new Vector4(light.SkyLight, light.Night),
            GroundLight = new Vector4(light.GroundLight, light.Cloudiness),
            SkyTop = new Vector4(light.SkyTop, light.FogStart),
            Horizon = new Vector4(light.Horizon, 3 / MathF.Max(light.FogEnd - light.FogStart, 1)),
            ShadowEnds = new Vector4(picture.ShadowEnds[0], picture.ShadowEnds[1], picture.ShadowEnds[2], picture.ShadowEnds[3]),
            EyeOnScreen = new Vector4(view.Projection.M41 * flip.X, view.Projection.M42 * flip.Y, view.Projection.M43, view.Projection.M44),
            Plan = new Vector4(picture.Plan.View.Eye.X, picture.Plan.View.Eye.Z, 1f / GroundPlan.Size, 0),
        };
    }

    /// <summary>
    /// Layers that the picture doesn't have get a matrix of zeros.
    /// </summary>
    static Matrix4x4 Shadow(List<View> shadows, int i) => i < shadows.Count ? shadows[i].ViewProjection * toTexture : default;
}

/// <summary>The buffer from which shaders read the <see cref="ViewBlock"/>.</summary>
sealed unsafe class ViewBuffer
{
    readonly GL gl;
    readonly uint buffer;

    public ViewBuffer(GL gl)
    {
        this.gl = gl;
        buffer = gl.GenBuffer();
        // The buffer stays attached to point 0 when Set replaces its content, so this is needed
        // only once.
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, buffer);
    }

    public void Set(in ViewBlock block)
    {
        gl.BindBuffer(BufferTargetARB.UniformBuffer, buffer);
        fixed (ViewBlock* p = &block)
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(ViewBlock), p, BufferUsageARB.StreamDraw);
    }
}
