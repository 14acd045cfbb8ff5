using Streethaul.Sim.Hybrid;

namespace Streethaul.Content.Samples;

/// <summary>What flies about where cars are shot at. Each template has a <see cref="VFXBehaviour"/>, which puts it back into its pool.</summary>
static class CombatEffects
{
    static readonly Color flame = new(1, 0.62f, 0.16f, 0.9f), soot = new(0.21f, 0.2f, 0.2f, 0.34f);

    static readonly Template explosion = Effect("Explosion", p =>
    {
        (p.Burst, p.Rate, p.Lifetime, p.Duration, p.StartColor) = (34, 0, 1.5f, 3, new(1, 0.75f, 0.35f, 1));
        (p.Box, p.Velocity, p.VelocitySpread, p.Gravity) = (new(1.5f, 0.5f, 2.5f), new(0, 9, 0), new(9, 6, 9), 12);
        (p.Size, p.EndSize, p.Streak) = (0.07f, 0.04f, 0.04f);
    }, o =>
    {
        Layer(o, "Fireball", height: 1.5f, p =>
        {
            (p.Burst, p.Rate, p.Lifetime) = (46, 0, 0.75f);
            p.Colors = [new(1, 0.93f, 0.65f, 0.95f), flame, flame, new(0.89f, 0.3f, 0.13f, 0.9f)];
            (p.Box, p.Velocity, p.VelocitySpread, p.Drag) = (new(2.2f, 0.6f, 3.2f), new(0, 5, 0), new(7, 3.5f, 7), 3.2f);
            (p.Size, p.EndSize) = (0.9f, 2.8f);
        });
        Layer(o, "Soot", height: 2, p =>
        {
            (p.Burst, p.Rate, p.Lifetime, p.StartColor) = (26, 0, 2.8f, soot);
            (p.Box, p.Velocity, p.VelocitySpread, p.Drag, p.Gravity) = (new(2, 1, 3), new(0, 5.5f, 0), new(4, 2.5f, 4), 1.8f, -0.8f);
            (p.Size, p.EndSize) = (1.2f, 4.2f);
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
        (p.Size, p.EndSize, p.Streak) = (0.03f, 0.02f, 0.05f);
    });

    /// <summary>For the effect factory of a scene, which needs all of them.</summary>
    public static VfxTemplateDataDictionary All => new()
    {
        [VFXType.DefaultCarExplosion] = explosion,
        [VFXType.DefaultCarSmoke] = wreckSmoke,
        [VFXType.DefaultBulletSparks] = sparks,
        [VFXType.HydrantWater] = LooseProps.Water,
    };

    /// <summary>An empty case that a gun throws out to its right with each shot.</summary>
    public static Particles AddShells(SceneObject gun) => gun.Add<Particles>(p =>
    {
        (p.Burst, p.Rate, p.Lifetime, p.StartColor) = (1, 0, 0.7f, new(0.93f, 0.73f, 0.32f, 1));
        (p.Velocity, p.VelocitySpread, p.Gravity) = (new(2, 2, -0.3f), new(0.4f, 0.4f, 0.3f), 10);
        (p.Size, p.EndSize, p.Streak) = (0.025f, 0.025f, 0.012f);
    });

    internal static Template Effect(string name, Action<Particles> set, Action<SceneObject>? addLayers = null) => new(name, o =>
    {
        o.Add(set);
        o.Add<VFXBehaviour>();
        addLayers?.Invoke(o);
    });

    /// <param name="height">Metres above the effect's place: what grows from the ground is cut off by it.</param>
    internal static void Layer(SceneObject effect, string name, float height, Action<Particles> set)
    {
        var layer = effect.Scene.Create(name, effect);
        layer.Transform.LocalPosition = new(0, height, 0);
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
