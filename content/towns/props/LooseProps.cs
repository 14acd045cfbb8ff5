using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// What falls when a car hits it, and stands again once the viewer has been away: lights, which go dark, and hydrants, which spout.
/// </summary>
static class LooseProps
{
    /// <summary>Kilograms, and the height of their middle in metres: lower, and cars would push upright posts along the street.</summary>
    static readonly (float Mass, float Height) light = (90, 1.2f), hydrant = (60, 0.45f);

    /// <summary>Holds the foot back, so that the rest falls.</summary>
    const float Friction = 1;

    public static readonly Template Water = new("Hydrant water", o => o.Add<Particles>(p =>
    {
        p.StartColor = new(0.85f, 0.95f, 1, 0.75f);
        p.Rate = 420;
        p.Lifetime = 1.7f;
        p.Gravity = 9.8f;
        p.Velocity = new(0, 8.5f, 0);
        p.VelocitySpread = new(0.9f, 0.8f, 0.9f);
        p.Size = 0.06f;
        p.EndSize = 0.12f;
        p.Streak = 0.04f;
    }));

    /// <summary>Only in towns where entities do it all.</summary>
    public static void AddHydrant(Town town, Vector3 place)
    {
        var o = Props.Hydrant.Place(town.Root.Scene, place, yaw: 0);
        o.Transform.SetParent(town.Root.Transform);
        o.Add<HydrantAuthoring>(h => h.vfxType = VFXType.HydrantWater);
        Loosen(o, hydrant);
    }

    /// <summary>Gathers them from all over the town: what lies in the street can't belong to anything else.</summary>
    public static SceneObject TakeFrom(Town town)
    {
        foreach (var post in town.Roads.Object.GetInChildren<TrafficLightObjectAuthoring>().ToArray())
            Loosen(post.Object, light);
        var all = town.Root.Scene.Create("Loose props");
        foreach (var prop in town.Root.GetInChildren<PropsAuthoring>().ToArray())
            prop.Transform.SetParent(all.Transform);
        foreach (var other in town.Baked)
            other.Transform.SetParent(all.Transform);
        return all;
    }

    static void Loosen(SceneObject o, (float Mass, float Height) weight)
    {
        o.Add<Body>(b =>
        {
            b.Mass = weight.Mass;
            b.CenterOfMass = new(0, weight.Height, 0);
            b.Friction = Friction;
        });
        o.Add<PropsAuthoring>(p => p.hasCustomPropReset = true);
    }

    public static void AddTo(SceneObject start, SceneObject services)
    {
        services.Add<VFXFactory>(f =>
        {
            f.poolSize = 4;
            f.vfxTemplateData = new() { [VFXType.HydrantWater] = Water };
        });
        start.Get<CityBootstrapBase>()!.Initializers.AddRange([start.Add<HydrantsInitializer>(), start.Add<LampsInitializer>()]);
    }
}
