using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Sets up traffic lights and hydrants that fall when a car hits them, and stand again once the player has been away. Fallen lights go
/// dark, and hydrants spout water.
/// </summary>
static class LooseProps
{
    /// <param name="Mass">Kilograms.</param>
    /// <param name="Height">
    /// Metres from the foot to the centre of mass. If it were lower, cars would push the posts along the street instead of knocking them
    /// over.
    /// </param>
    readonly record struct Weight(float Mass, float Height);

    static readonly Weight light = new(90, 1.2f), hydrant = new(60, 0.45f);

    /// <summary>High friction holds the foot of a post in place, so that the post tips over.</summary>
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

    /// <summary>Adds a hydrant. This doesn't work in towns whose cars drive as scene objects.</summary>
    public static void AddHydrant(Town town, Vector3 place)
    {
        var o = Props.Hydrant.Place(town.Root.Scene, place, yaw: 0);
        o.Transform.SetParent(town.Root.Transform);
        o.Add<HydrantAuthoring>(h => h.vfxType = VFXType.HydrantWater);
        MakeLoose(o, hydrant);
    }

    /// <summary>Moves all loose props of the town below one object. As children of a road or a house, they couldn't move freely.</summary>
    public static SceneObject TakeFrom(Town town)
    {
        foreach (var post in town.Roads.Object.GetInChildren<TrafficLightObjectAuthoring>().ToArray())
            MakeLoose(post.Object, light);
        var all = town.Root.Scene.Create("Loose props");
        foreach (var prop in town.Root.GetInChildren<PropsAuthoring>().ToArray())
            prop.Transform.SetParent(all.Transform);
        foreach (var other in town.Baked)
            other.Transform.SetParent(all.Transform);
        return all;
    }

    static void MakeLoose(SceneObject o, Weight weight)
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
