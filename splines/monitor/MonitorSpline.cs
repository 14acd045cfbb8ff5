/*
 * Compares a spline's position, rotation, local scale and a noise checksum with the values stored
 * at the previous call. The constructor stores the first baseline. `NoiseChange` and
 * `TransformChange` each overwrite their own baseline, so a change is reported to one caller once,
 * and polling one leaves the other untouched.
 */
using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>Tells whether the transform or the noise of a spline has changed since the last call.</summary>
public sealed class MonitorSpline
{
    const float smallestNoiseChange = 0.001f;

    readonly Spline spline;
    float noiseSum;
    Vector3 transformPos, transformScale;
    Quaternion transformRot;

    public MonitorSpline(Spline spline)
    {
        this.spline = spline;
        noiseSum = GetNoiseSum();
        // Called for its side effect: it fills the stored transform, so the next call compares
        // with the state at construction.
        TransformChange();
    }

    /// <summary>A sum of all noise settings, which is quick to compare. Different settings may have the same sum.</summary>
    public float GetNoiseSum()
    {
        var sum = 0f;
        foreach (var segment in spline.segments)
            sum += segment.Noise;
        // With no segment noise, the layers are left out of the sum. Once a segment gets noise,
        // the sums of the enabled layers in the spline's group join at once.
        if (IsZero(sum, Tolerance))
            return sum;
        foreach (var layer in spline.noises)
        {
            if (!layer.enabled || layer.group != spline.noiseGroup)
                continue;
            var scale = Vector3.Abs(layer.scale);
            sum += scale.X
                + scale.Y
                + scale.Z
                + Math.Abs(layer.octaves)
                + MathF.Abs(layer.frequency)
                + MathF.Abs(layer.amplitude)
                + layer.seed
                + (int)layer.type;
        }
        return sum;
    }

    public bool NoiseChange()
    {
        var before = noiseSum;
        noiseSum = GetNoiseSum();
        return MathF.Abs(noiseSum - before) >= smallestNoiseChange;
    }

    public bool TransformChange()
    {
        var position = spline.Transform.Position;
        var rotation = spline.Transform.Rotation;
        var scale = spline.Transform.LocalScale;
        var hasChanged = !IsEqual(position, transformPos, Tolerance) || MonitorAngles.Differ(rotation, transformRot)
            || !IsEqual(scale, transformScale, Tolerance);
        // Stored whatever the comparison gave, so the next call measures from here.
        transformPos = position;
        transformRot = rotation;
        transformScale = scale;
        return hasChanged;
    }
}
