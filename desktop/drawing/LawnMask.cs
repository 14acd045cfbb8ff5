using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Notes in the stencil buffer where grass is seen, which mirrors no lamp however wet it is.</summary>
sealed class LawnMask(GL gl)
{
    /// <summary>PERF: only on a wet night.</summary>
    public bool IsNeeded;

    public void Before(Material material)
    {
        if (!IsNeeded) return;
        gl.Enable(EnableCap.StencilTest);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, material.IsTransparent ? StencilOp.Keep : StencilOp.Replace);
        gl.StencilFunc(StencilFunction.Always, material.Shader == Shaders.Area ? 1 : 0, 1);
        // A halo's glow faces the eye, its streak faces away.
        if (material.Shader == Shaders.Halo) gl.StencilFuncSeparate(TriangleFace.Back, StencilFunction.Equal, 0, 1);
    }

    public void End()
    {
        if (IsNeeded) gl.Disable(EnableCap.StencilTest);
    }
}
