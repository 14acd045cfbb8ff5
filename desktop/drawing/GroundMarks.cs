using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Marks water and lawns in the stencil buffer. Where there is water, the flat layers of the ground aren't drawn, so that the banks and the
/// lower surface of the water stay visible. Even a wet lawn doesn't reflect lamps.
/// </summary>
sealed class GroundMarks(GL gl)
{
    const int Lawn = 1, Water = 2;

    /// <summary>
    /// The largest value that water writes to the depth buffer. Distant water may lie beyond the end of the
    /// view, but still has to hide the sky.
    /// </summary>
    const double BeforeSky = 1 - 2e-7;

    bool isOn, hasWater, isSunken;

    /// <summary>Whether lawns are marked. PERF: that is needed only on a wet night.</summary>
    public bool MarksLawns;

    public void Prepare(Material material)
    {
        var isWater = material.Shader == Shaders.Water;
        var isLawn = material.Shader == Shaders.Area;
        hasWater |= isWater;
        if (!MarksLawns && !hasWater)
            return;
        isOn = true;
        gl.Enable(EnableCap.StencilTest);
        SetSunken(isWater);
        gl.StencilMask(isWater ? Lawn | Water : material.IsTransparent ? 0u : Lawn);
        // Water is also marked behind the side of a bridge. Otherwise ground would be drawn there.
        gl.StencilOp(StencilOp.Keep, isWater ? StencilOp.Replace : StencilOp.Keep, StencilOp.Replace);
        var isHiddenByWater = isLawn || material.Shader == Shaders.Street;
        gl.StencilFunc(isHiddenByWater ? StencilFunction.Equal : StencilFunction.Always, isWater ? Water : isLawn ? Lawn : 0, Water);
        // Triangles of this shader that face away from the camera are a lamp's reflection on the street, which must not lie on a lawn.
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
