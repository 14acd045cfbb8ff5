/*
 * Covers the background with one triangle from an empty vertex array, after giving the shader the
 * camera's axes and field of view.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Draws the sky and the sun behind everything else.</summary>
sealed class SkyPass(GL gl)
{
    readonly ShaderProgram program = new(gl, "sky.glsl");
    readonly uint empty = gl.GenVertexArray();

    public void Draw(View view, Vector2 flip)
    {
        program.Use();
        // In a perspective matrix, 1 / M11 is the tangent of half the view's angle: M11 = 2 gives
        // 0.5.
        program.Set("corners", new Vector4(flip.X / view.Projection.M11, flip.Y / view.Projection.M22, 0, 0));
        program.Set("right", new Vector4(Vector3.Transform(Vector3.UnitX, view.Rotation), 0));
        program.Set("up", new Vector4(Vector3.Transform(Vector3.UnitY, view.Rotation), 0));
        gl.BindVertexArray(empty);
        gl.Disable(EnableCap.CullFace);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.Enable(EnableCap.CullFace);
    }
}
