using Streethaul.Sim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content.Samples;

/// <summary>Three stages of smoke from a damaged engine: steam, smoke, and smoke with flames.</summary>
static class EngineSmoke
{
    public static readonly Template Steam = Stage("Engine steam", p =>
    {
        p.Rate = 9;
        p.Lifetime = 1.3f;
        p.StartColor = new(0.93f, 0.94f, 0.96f, 0.34f);
        p.Velocity = new(0.15f, 1.5f, 0);
        p.VelocitySpread = new(0.3f, 0.3f, 0.3f);
        p.Size = 0.18f;
        p.EndSize = 0.85f;
    });

    public static readonly Template Smoke = Stage("Engine smoke", p =>
    {
        p.Rate = 15;
        p.Lifetime = 1.9f;
        p.StartColor = new(0.42f, 0.42f, 0.44f, 0.38f);
        p.Velocity = new(0.2f, 1.9f, 0);
        p.VelocitySpread = new(0.45f, 0.4f, 0.45f);
        p.Size = 0.28f;
        p.EndSize = 1.5f;
    });

    public static readonly Template Fire = Stage("Engine fire", p =>
    {
        p.Rate = 22;
        p.Lifetime = 2.4f;
        p.StartColor = new(0.2f, 0.19f, 0.19f, 0.36f);
        p.Velocity = new(0.25f, 2.2f, 0);
        p.VelocitySpread = new(0.55f, 0.5f, 0.55f);
        p.Size = 0.4f;
        p.EndSize = 2.1f;
    }, o => CombatEffects.Layer(o, "Flames", height: 0, p =>
    {
        p.Rate = 42;
        p.Lifetime = 0.5f;
        p.Colors = [new(1, 0.85f, 0.35f, 0.9f), new(1, 0.55f, 0.12f, 0.9f), new(0.9f, 0.28f, 0.08f, 0.9f)];
        p.Box = new(0.6f, 0, 0.3f);
        p.Velocity = new(0, 2, 0);
        p.VelocitySpread = new(0.4f, 0.4f, 0.4f);
        p.Size = 0.55f;
        p.EndSize = 0.1f;
    }));

    /// <summary>Returns an entity that follows its car and shows the particles.</summary>
    static Template Stage(string name, Action<Particles> set, Action<SceneObject>? addLayers = null)
    {
        var effect = CombatEffects.Effect(name, set, addLayers);
        return new Template(name, o =>
        {
            o.Add<EntityTrackerAuthoring>(t => t.addPoolableComponent = true);
            o.Add<EntityEffectAuthoring>(e => e.effect = effect);
        });
    }
}
