using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Shows hits and the explosion of a car that is a scene object. The explosion throws the car up in flames. Then the car smokes until it is
/// removed.
/// </summary>
public sealed class CarVfxBehaviour : SceneComponent, IHitReaction
{
    /// <summary>Where the upward impulse acts, in metres in front of the car's centre. Negative values lie behind it.</summary>
    public float applyForceOffset = -1.6f;

    // By how many metres per second the explosion changes the car's velocity.
    public float initialYForce = 8;
    public float initialForwardForce = 5;

    /// <summary>Whether the explosion's flash and smoke are shown.</summary>
    public bool addSmoke = true;

    /// <summary>Where the smoke rises, in metres above the car's origin.</summary>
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
        if (healthBaseWithDelay is { } health)
            Object.GetOrAdd<WreckedHull>().Burn(health.HideTime);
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
        // The smoke has to end a moment before the car is removed, because it follows the car.
        smoke.Play(Transform, healthBaseWithDelay!.HideTime - 0.1f, new Vector3(0, smokeOffset, 0));
    }
}
