using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Water lies on the same flat ground as everything else. So that nobody drives across it, it brakes the truck and has it fetched.
/// </summary>
public sealed class WaterStopsTruck : SceneComponent
{
    const float CheckSeconds = 0.1f, Patience = 2;

    /// <summary>Share of its speed that the truck loses in a second, and the m/s from which the water splashes.</summary>
    const float Drag = 3, Splashes = 1;

    public Body body = null!;
    public BackOnTheRoad rescue = null!;
    public Particles? splash;
    public Func<Vector3, bool> isWater = OpenWater.IsOffTheStreets;

    float t, wetSeconds;

    protected override void FixedStep()
    {
        var seconds = Host.Time.FixedDelta;
        if (rescue.isInWater)
            Brake(seconds);
        if ((t += seconds) < CheckSeconds)
            return;
        rescue.isInWater = isWater(body.Position);
        wetSeconds = rescue.isInWater ? wetSeconds + t : 0;
        t = 0;
        if (rescue.isInWater && body.Velocity.Length() > Splashes)
            splash?.Play();
        else
            splash?.Stop();
    }

    protected override void EachFrame()
    {
        if (wetSeconds < Patience)
            return;
        wetSeconds = 0;
        rescue.PutBack();
    }

    /// <summary>The trailer too, or it would push the truck aside and fold.</summary>
    void Brake(float seconds)
    {
        var kept = MathF.Exp(-Drag * seconds);
        body.Velocity *= kept;
        if (body.Partners is [var trailer, ..])
            trailer.Velocity *= kept;
    }
}
