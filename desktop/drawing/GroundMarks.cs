using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Notes in the stencil buffer what the ground is. Water is a hole in it: the layers that are drawn after it stay out, so that one sees
/// down to the banks, the piers and its surface. And grass mirrors no lamp however wet it is.
/// </summary>
sealed class GroundMarks(GL gl)
{
    const int Lawn = 1, Water = 2;

    /// <summary>A sunken surface may lie beyond the end of the view, and still has to hide the sky.</summary>
    const double BeforeSky = 1 - 2e-7;

    bool isOn, hasWater, isSunken;

    /// <summary>PERF: only on a wet night.</summary>
    public bool NotesLawns;

    public void Before(Material material)
    {
        var isWater = material.Shader == Shaders.Water;
        var isLawn = material.Shader == Shaders.Area;
        hasWater |= isWater;
        if (!NotesLawns && !hasWater)
            return;
        isOn = true;
        gl.Enable(EnableCap.StencilTest);
        SetSunken(isWater);
        gl.StencilMask(isWater ? Lawn | Water : material.IsTransparent ? 0u : Lawn);
        // Also behind a bridge's side, which the ground would hide.
        gl.StencilOp(StencilOp.Keep, isWater ? StencilOp.Replace : StencilOp.Keep, StencilOp.Replace);
        var staysOut = isLawn || material.Shader == Shaders.Street;
        gl.StencilFunc(staysOut ? StencilFunction.Equal : StencilFunction.Always, isWater ? Water : isLawn ? Lawn : 0, Water);
        // A halo's glow faces the eye, its streak faces away.
        if (material.Shader == Shaders.Halo)
            gl.StencilFuncSeparate(TriangleFace.Back, StencilFunction.Equal, 0, Lawn);
    }

    void SetSunken(bool value)
    {
        if (isSunken == value)
            return;
        isSunken = value;
        if (value)
            gl.Enable(EnableCap.DepthClamp);
        else
            gl.Disable(EnableCap.DepthClamp);
        gl.DepthRange(0, value ? BeforeSky : 1);
    }

    public void End()
    {
        if (!isOn)
            return;
        SetSunken(false);
        gl.StencilMask(Lawn | Water);
        gl.Disable(EnableCap.StencilTest);
        isOn = hasWater = false;
    }
}
