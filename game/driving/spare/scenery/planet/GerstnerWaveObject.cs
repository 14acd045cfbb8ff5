using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Moves an object as if it floated on three waves at once.</summary>
public sealed class GerstnerWaveObject : SceneComponent
{
    const float Gravity = 9.8f;

    public Transform globeTrottingTransform = null!;
    public bool UseWave;

    /// <summary>The four values of a wave are its direction (x, y), its steepness and its wavelength.</summary>
    public (Vector4 Wave, float Speed) A = (new(0.2f, 0.2f, 0.3f, 1.92f), 0.2f),
        B = (new(0.2f, 0.1f, 0.3f, 0.2f), 0.2f),
        C = (new(1, 1.3f, 0.3f, 0.2f), 0.2f);
    public float t;

    public float WaveYDifference => Transform.Position.Y - globeTrottingTransform.Position.Y;

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (!UseWave)
            return;
        var p = globeTrottingTransform.Position;
        Transform.Position = p + Displacement(A, p) + Displacement(B, p) + Displacement(C, p);
    }

    Vector3 Displacement((Vector4 Wave, float Speed) w, Vector3 p)
    {
        var d = new Vector2(w.Wave.X, w.Wave.Y).Normalized();
        var k = 2 * MathF.PI / w.Wave.W;
        var f = k * (Vector2.Dot(d, new(p.X, p.Z)) - MathF.Sqrt(Gravity / k) * w.Speed * t);
        var a = w.Wave.Z / k;
        return new Vector3(d.X * a * MathF.Cos(f), a * MathF.Sin(f), d.Y * a * MathF.Cos(f));
    }
}
