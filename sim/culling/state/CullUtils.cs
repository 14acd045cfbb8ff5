namespace Streethaul.Sim.Culling;

public static class CullUtils
{
    /// <summary>
    /// Whether a place lies in the camera's picture, widened on each side by a part of its size, and between near and far.
    /// </summary>
    public static bool InViewOfCamera(in Matrix4x4 vpMatrix, Vector3 wp, float viewPortOffset)
    {
        var clip = Vector4.Transform(wp, vpMatrix);
        // A matrix that nobody has written yet gives not-a-number, which fails every comparison.
        var viewport = (clip.AsVector3() / clip.W + Vector3.One) * 0.5f;
        var end = 1 + viewPortOffset;
        return viewport.X >= -viewPortOffset && viewport.X <= end
            && viewport.Y >= -viewPortOffset && viewport.Y <= end
            && viewport.Z > 0 && viewport.Z < 1;
    }
}
