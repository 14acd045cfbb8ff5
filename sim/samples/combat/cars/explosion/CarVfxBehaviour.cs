using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>Shows that a car which is a scene object is hit, and how it dies: it leaps in flames, and smokes until it is gone.</summary>
public sealed class CarVfxBehaviour : SceneComponent, IHitReaction
{
    /// <summary>Where the push upwards acts, in metres before the car's middle.</summary>
    public float applyForceOffset = -1.6f;

    // By how many metres a second the explosion changes the car's speed.
    public float initialYForce = 8;
    public float initialForwardForce = 5;

    /// <summary>Without it there are no flames either.</summary>
    public bool addSmoke = true;

    /// <summary>Metres above the car's origin.</summary>
    public float smokeOffset = 2;
    public SoundData? hitSound;
    public SoundData? explodeSound;

    Body? rb;
    HealthBaseWithDelay? healthBaseWithDelay;

    protected override void Wake()
    {
        rb = Get<Body>();
        healthBaseWithDelay = Get<HealthBaseWithDelay>();
    }

    public void HandleHitReaction(Vector3 hitPosition, Vector3 forceDirection)
    {
        SoundManager.Instance?.PlayOneShot(hitSound, Transform.Position);
        BulletHitReactionUtils.CreateBulletVfx(VFXFactory.InstanceIfExist, Transform.Position, forceDirection);
    }

    public void ActivateDeathVFX()
    {
        SoundManager.Instance?.PlayOneShot(explodeSound, Transform.Position);
        AddForce();
        AddVfx();
    }

    public void AddForce()
    {
        if (rb is null)
            return;
        rb.AddImpulse(new Vector3(0, rb.Mass * initialYForce, 0), Transform.Position + Transform.Forward * applyForceOffset);
        rb.AddImpulse(rb.Mass * initialForwardForce * Transform.Forward, Transform.Position);
    }

    public void AddVfx()
    {
        if (!addSmoke || VFXFactory.InstanceIfExist is not { } effects)
            return;
        var flash = effects.GetVFX(VFXType.DefaultCarExplosion).Get<VFXBehaviour>()!;
        var smoke = effects.GetVFX(VFXType.DefaultCarSmoke).Get<VFXBehaviour>()!;
        flash.Play(Transform.Position);
        // It ends a moment before the car goes.
        smoke.Play(Transform, healthBaseWithDelay!.HideTime - 0.1f, new Vector3(0, smokeOffset, 0));
    }
}
