namespace Streethaul.Sim.Culling;

public static class CullUtils
{
    /// <summary>
    /// Whether a position is in the camera's view. An offset of 0.1 widens the view by a tenth of the screen on each side.
    /// </summary>
    public static bool InViewOfCamera(in Matrix4x4 vpMatrix, Vector3 wp, float viewPortOffset)
    {
        var clip = Vector4.Transform(wp, vpMatrix);
        // A matrix of zeros gives NaN, for which every comparison is false.
        var viewport = (clip.AsVector3() / clip.W + Vector3.One) * 0.5f;
        return IsOnScreen(viewport.X, viewPortOffset) && IsOnScreen(viewport.Y, viewPortOffset) && viewport.Z > 0 && viewport.Z < 1;
    }

    static bool IsOnScreen(float coordinate, float margin) => coordinate >= -margin && coordinate <= 1 + margin;
}
