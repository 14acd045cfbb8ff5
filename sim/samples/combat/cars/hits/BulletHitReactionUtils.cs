using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Creates the sparks of a bullet that has hit a car.</summary>
public static class BulletHitReactionUtils
{
    static readonly Vector3 yHitOffset = Vector3.UnitY;

    public static void CreateBulletVfx(VFXFactory? vfxFactory, in HealthComponent health) =>
        CreateBulletVfx(vfxFactory, health.HitPosition, health.HitDirection);

    /// <summary>The sparks fly back towards the shooter.</summary>
    public static void CreateBulletVfx(VFXFactory? vfxFactory, Vector3 hitPosition, Vector3 hitDirection)
    {
        if (!vfxFactory.Exists())
            return;
        var sparks = vfxFactory.GetVFX(VFXType.DefaultBulletSparks);
        sparks.Transform.Rotation = MathUtilMethods.LookRotationSafe(-hitDirection);
        sparks.Get<VFXBehaviour>()!.PlayOneShot(hitPosition + yHitOffset);
    }
}
