using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Draws the <see cref="GroundPlan"/> in white on black and blurs it. Each pixel then tells how much of the ground near it is paved.
/// </summary>
sealed class GroundPlanPass(GL gl)
{
    const int TexelsPerMetre = 2, Rounds = 2;

    /// <summary>
    /// The width of the blur in pixels of the small picture. It reaches some three metres, so narrower lawns count as paved.
    /// </summary>
    const float BlurWidth = 0.85f;

    readonly RenderTarget sharp = new(
        gl,
        GroundPlan.Size * TexelsPerMetre,
        GroundPlan.Size * TexelsPerMetre,
        InternalFormat.R8,
        hasDepth: false);

    readonly BlurPass blur = new(gl, shrink: TexelsPerMetre, InternalFormat.R16f);

    public void Draw(Picture picture, RunDrawer runs)
    {
        sharp.Bind();
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        runs.DrawDepth(picture, picture.Plan.View);
        gl.Disable(EnableCap.CullFace);
        var soft = blur.Blur(sharp, threshold: 0, BlurWidth, Rounds);
        gl.Enable(EnableCap.CullFace);
        gl.ActiveTexture(TextureUnit.Texture0 + (int)TextureUnitOf.groundPlan);
        gl.BindTexture(TextureTarget.Texture2D, soft);
        // The blurred plan stays in its texture unit for many frames. Another unit has to be active, since creating a texture would replace
        // it.
        gl.ActiveTexture(TextureUnit.Texture0 + (int)TextureUnitOf.picture);
    }
}
