using Streethaul.Sim.Hybrid;

namespace Streethaul.Content.Samples;

/// <summary>What flies about where cars are shot at. Each template has a <see cref="VFXBehaviour"/>, which puts it back into its pool.</summary>
static class CombatEffects
{
    static readonly Color flame = new(1, 0.62f, 0.16f, 0.9f), soot = new(0.16f, 0.15f, 0.15f, 0.55f);

    static readonly Template explosion = Effect("Explosion", p =>
    {
        (p.Burst, p.Rate, p.Lifetime, p.Duration) = (46, 0, 0.75f, 3);
        p.Colors = [new(1, 0.93f, 0.65f, 0.95f), flame, flame, new(0.89f, 0.3f, 0.13f, 0.9f)];
        (p.Box, p.Velocity, p.VelocitySpread, p.Drag) = (new(2.4f, 1, 3.4f), new(0, 4, 0), new(7, 5, 7), 3.2f);
        (p.Size, p.EndSize) = (1.1f, 3.4f);
    }, o =>
    {
        Layer(o, "Soot", p =>
        {
            (p.Burst, p.Rate, p.Lifetime, p.StartColor) = (26, 0, 2.8f, soot);
            (p.Box, p.Velocity, p.VelocitySpread, p.Drag, p.Gravity) = (new(2, 1.5f, 3), new(0, 5, 0), new(4, 3, 4), 1.8f, -0.8f);
            (p.Size, p.EndSize) = (1.2f, 4.6f);
        });
        Layer(o, "Splinters", p =>
        {
            (p.Burst, p.Rate, p.Lifetime, p.StartColor) = (34, 0, 1.5f, new(1, 0.75f, 0.35f, 1));
            (p.Box, p.Velocity, p.VelocitySpread, p.Gravity) = (new(1.5f, 0.5f, 2.5f), new(0, 9, 0), new(9, 6, 9), 12);
            (p.Size, p.EndSize, p.Streak) = (0.09f, 0.05f, 0.035f);
        });
    });

    static readonly Template wreckSmoke = Effect("Wreck smoke", p =>
    {
        (p.Rate, p.Lifetime, p.StartColor) = (16, 3.2f, soot);
        (p.Box, p.Velocity, p.VelocitySpread, p.Drag) = (new(1.2f, 0.4f, 1.8f), new(0.4f, 2.8f, 0), new(0.7f, 0.8f, 0.7f), 0.25f);
        (p.Size, p.EndSize) = (0.9f, 3.6f);
    });

    /// <summary>They fly along the effect's own axis.</summary>
    static readonly Template sparks = Effect("Sparks", p =>
    {
        (p.Burst, p.Rate, p.Lifetime) = (16, 0, 0.4f);
        p.Colors = [new(1, 0.95f, 0.7f, 1), new(1, 0.78f, 0.3f, 1)];
        (p.Velocity, p.VelocitySpread, p.Gravity) = (new(0, 1.5f, 5), new(3, 2.5f, 2), 12);
        (p.Size, p.EndSize, p.Streak) = (0.05f, 0.03f, 0.035f);
    });

    /// <summary>For the effect factory of a scene, which needs all of them.</summary>
    public static VfxTemplateDataDictionary All => new()
    {
        [VFXType.DefaultCarExplosion] = explosion,
        [VFXType.DefaultCarSmoke] = wreckSmoke,
        [VFXType.DefaultBulletSparks] = sparks,
        [VFXType.HydrantWater] = LooseProps.Water,
    };

    /// <summary>Empty cases that a gun throws out to its right while it fires.</summary>
    public static Particles AddShells(SceneObject gun) => gun.Add<Particles>(p =>
    {
        (p.Rate, p.Lifetime, p.StartColor) = (9, 0.7f, new(0.93f, 0.73f, 0.32f, 1));
        (p.Velocity, p.VelocitySpread, p.Gravity) = (new(2, 2, -0.3f), new(0.4f, 0.4f, 0.3f), 10);
        (p.Size, p.EndSize, p.Streak) = (0.025f, 0.025f, 0.012f);
    });

    internal static Template Effect(string name, Action<Particles> set, Action<SceneObject>? addLayers = null) => new(name, o =>
    {
        o.Add(set);
        o.Add<VFXBehaviour>();
        addLayers?.Invoke(o);
    });

    internal static void Layer(SceneObject effect, string name, Action<Particles> set)
    {
        var layer = effect.Scene.Create(name, effect);
        layer.Add(set);
        layer.Add<PlaysWhenShown>();
    }
}

/// <summary>Has a further layer of an effect play whenever the effect is taken from its pool.</summary>
sealed class PlaysWhenShown : SceneComponent
{
    Particles particles = null!;

    protected override void Wake() => particles = Get<Particles>()!;
    protected override void TurnedOn() => particles.Play();
    protected override void TurnedOff() => particles.Stop();
}
