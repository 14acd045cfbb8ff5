using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Brakes a truck that drives into water, and has it put back on the road after two seconds. For the physics, water is flat ground like any
/// other, so the truck could drive across it.
/// </summary>
public sealed class WaterStopsTruck : SceneComponent
{
    const float CheckSeconds = 0.1f, SecondsUntilRescue = 2;

    const float Drag = 3; // damping per second: after one second, a twentieth of the speed is left
    const float SplashSpeed = 1; // m/s above which the water splashes

    public Body body = null!;
    public BackOnTheRoad rescue = null!;
    public Particles? splash;
    public Func<Vector3, bool> isWater = OpenWater.IsInWaterBesideStreets;

    float sinceCheck, wetSeconds;

    protected override void FixedStep()
    {
        var seconds = Host.Time.FixedDelta;
        if (rescue.isInWater)
            Brake(seconds);
        sinceCheck += seconds;
        if (sinceCheck < CheckSeconds)
            return;
        rescue.isInWater = isWater(body.Position);
        wetSeconds = rescue.isInWater ? wetSeconds + sinceCheck : 0;
        sinceCheck = 0;
        if (rescue.isInWater && body.Velocity.Length() > SplashSpeed)
            splash?.Play();
        else
            splash?.Stop();
    }

    protected override void EachFrame()
    {
        if (wetSeconds < SecondsUntilRescue)
            return;
        wetSeconds = 0;
        rescue.PutBack();
    }

    /// <summary>Brakes the truck, and also its trailer, which would otherwise push it aside.</summary>
    void Brake(float seconds)
    {
        var kept = MathF.Exp(-Drag * seconds);
        body.Velocity *= kept;
        if (body.Partners is [var trailer, ..])
            trailer.Velocity *= kept;
    }
}
