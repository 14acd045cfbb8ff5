using Streethaul.Sim.Hybrid;

namespace Streethaul.Content.Samples;

/// <summary>
/// Particle effects of guns, and of cars that are shot at. Each template has a <see cref="VFXBehaviour"/>, which returns the effect to its
/// pool.
/// </summary>
static class CombatEffects
{
    static readonly Color flame = new(1, 0.62f, 0.16f, 0.9f), soot = new(0.21f, 0.2f, 0.2f, 0.34f);

    static readonly Template explosion = Effect("Explosion", p =>
    {
        p.Burst = 34;
        p.Rate = 0;
        p.Lifetime = 1.5f;
        p.Duration = 3;
        p.StartColor = new(1, 0.75f, 0.35f, 1);
        p.Box = new(1.5f, 0.5f, 2.5f);
        p.Velocity = new(0, 9, 0);
        p.VelocitySpread = new(9, 6, 9);
        p.Gravity = 12;
        p.Size = 0.07f;
        p.EndSize = 0.04f;
        p.Streak = 0.04f;
    }, o =>
    {
        Layer(o, "Fireball", height: 1.5f, p =>
        {
            p.Burst = 46;
            p.Rate = 0;
            p.Lifetime = 0.75f;
            p.Colors = [new(1, 0.93f, 0.65f, 0.95f), flame, flame, new(0.89f, 0.3f, 0.13f, 0.9f)];
            p.Box = new(2.2f, 0.6f, 3.2f);
            p.Velocity = new(0, 5, 0);
            p.VelocitySpread = new(7, 3.5f, 7);
            p.Drag = 3.2f;
            p.Size = 0.9f;
            p.EndSize = 2.8f;
        });
        Layer(o, "Soot", height: 2, p =>
        {
            p.Burst = 26;
            p.Rate = 0;
            p.Lifetime = 2.8f;
            p.StartColor = soot;
            p.Box = new(2, 1, 3);
            p.Velocity = new(0, 5.5f, 0);
            p.VelocitySpread = new(4, 2.5f, 4);
            p.Drag = 1.8f;
            p.Gravity = -0.8f;
            p.Size = 1.2f;
            p.EndSize = 4.2f;
        });
    });

    static readonly Template wreckSmoke = Effect("Wreck smoke", p =>
    {
        p.Rate = 16;
        p.Lifetime = 3.2f;
        p.StartColor = soot;
        p.Box = new(1.2f, 0.4f, 1.8f);
        p.Velocity = new(0.4f, 2.8f, 0);
        p.VelocitySpread = new(0.7f, 0.8f, 0.7f);
        p.Drag = 0.25f;
        p.Size = 0.9f;
        p.EndSize = 3.6f;
    });

    /// <summary>The sparks fly along the effect's z axis.</summary>
    static readonly Template sparks = Effect("Sparks", p =>
    {
        p.Burst = 16;
        p.Rate = 0;
        p.Lifetime = 0.4f;
        p.Colors = [new(1, 0.95f, 0.7f, 1), new(1, 0.78f, 0.3f, 1)];
        p.Velocity = new(0, 1.5f, 5);
        p.VelocitySpread = new(3, 2.5f, 2);
        p.Gravity = 12;
        p.Size = 0.03f;
        p.EndSize = 0.02f;
        p.Streak = 0.05f;
    });

    /// <summary>All effects. A scene's effect factory needs every one of them.</summary>
    public static VfxTemplateDataDictionary All => new()
    {
        [VFXType.DefaultCarExplosion] = explosion,
        [VFXType.DefaultCarSmoke] = wreckSmoke,
        [VFXType.DefaultBulletSparks] = sparks,
        [VFXType.HydrantWater] = LooseProps.Water,
    };

    /// <summary>Adds the empty shell that a gun throws out to its right with each shot.</summary>
    public static Particles AddShells(SceneObject gun) => gun.Add<Particles>(p =>
    {
        p.Burst = 1;
        p.Rate = 0;
        p.Lifetime = 0.7f;
        p.StartColor = new(0.93f, 0.73f, 0.32f, 1);
        p.Velocity = new(2, 2, -0.3f);
        p.VelocitySpread = new(0.4f, 0.4f, 0.3f);
        p.Gravity = 10;
        p.Size = 0.025f;
        p.EndSize = 0.025f;
        p.Streak = 0.012f;
    });

    internal static Template Effect(string name, Action<Particles> set, Action<SceneObject>? addLayers = null) => new(name, o =>
    {
        o.Add(set);
        o.Add<VFXBehaviour>();
        addLayers?.Invoke(o);
    });

    /// <param name="height">
    /// Height in metres above the effect's origin. Particles that started on the ground would be cut off by it.
    /// </param>
    internal static void Layer(SceneObject effect, string name, float height, Action<Particles> set)
    {
        var layer = effect.Scene.Create(name, effect);
        layer.Transform.LocalPosition = new(0, height, 0);
        layer.Add(set);
        layer.Add<PlaysWhenShown>();
    }
}

/// <summary>Plays an additional layer of an effect whenever the effect is taken from its pool.</summary>
sealed class PlaysWhenShown : SceneComponent
{
    Particles particles = null!;

    protected override void Wake() => particles = Get<Particles>()!;
    protected override void TurnedOn() => particles.Play();
    protected override void TurnedOff() => particles.Stop();
}
