using System.Numerics;

namespace Streethaul.Util;

public static class EffectExtensions
{
    const string VFXPositionPostfix = "_position", VFXRotationPostfix = "_angles", VFXScalePostfix = "_scale";

    /// <summary>Passes an object's position, its rotation in degrees and its own scale to a visual effect.</summary>
    public static void SetVFXTransformProperty(this PropertyBlock visualEffect, string name, Transform transform)
    {
        visualEffect.SetVector(name + VFXPositionPostfix, new Vector4(transform.Position, 0));
        visualEffect.SetVector(name + VFXRotationPostfix, new Vector4(Splines.MonitorAngles.Of(transform.Rotation), 0));
        visualEffect.SetVector(name + VFXScalePostfix, new Vector4(transform.LocalScale, 0));
    }
}
