using System.Numerics;

namespace Streethaul.Util;

public static class EffectExtensions
{
    const string VFXPositionPostfix = "_position", VFXRotationPostfix = "_angles", VFXScalePostfix = "_scale";

    /// <summary>Tells an effect where an object is, how it is turned in degrees, and its own scale.</summary>
    public static void SetVFXTransformProperty(this PropertyBlock visualEffect, string name, Transform transform)
    {
        visualEffect.SetVector(name + VFXPositionPostfix, new Vector4(transform.Position, 0));
        visualEffect.SetVector(name + VFXRotationPostfix, new Vector4(Splines.MonitorAngles.Of(transform.Rotation), 0));
        visualEffect.SetVector(name + VFXScalePostfix, new Vector4(transform.LocalScale, 0));
    }
}
