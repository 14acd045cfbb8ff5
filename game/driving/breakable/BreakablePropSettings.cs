namespace Streethaul.Driving;

/// <summary>Which roadside objects break when a truck hits them, and how easily.</summary>
public sealed class BreakablePropSettings : AssetRecord
{
    /// <param name="mass">Kilograms.</param>
    /// <param name="breakImpulse">Newton seconds that the prop takes from a car's momentum in a head-on hit, at most.</param>
    /// <param name="minBreakSpeed">The slowest hit that breaks the prop, in metres a second.</param>
    /// <param name="kick">Share of the car's speed with which the prop flies off.</param>
    public sealed record Profile(
        SpawnClass spawnClass,
        float mass = 25,
        float breakImpulse = 3000,
        float minBreakSpeed = 2,
        float kick = 0.3f);

    public int carLayers = Layers.Everything;

    /// <summary>Largest share of a car's momentum that a prop can take.</summary>
    public float maxSnapSpeedFraction = 0.5f;
    public Profile[] profiles = [];

    Dictionary<SpawnClass, Profile>? lookup;

    /// <summary>Settings of the running drive. Null if there is no drive, or if its props can't break.</summary>
    public static BreakablePropSettings? Active
    {
        get => Host.Current?.Service<BreakablePropSettings>();
        set => Host.Current?.SetService(value);
    }

    public bool TryGetProfile(SpawnClass spawnClass, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out Profile? profile)
    {
        if (lookup is null)
        {
            lookup = [];
            foreach (var p in profiles)
                lookup[p.spawnClass] = p;
        }
        return lookup.TryGetValue(spawnClass, out profile);
    }
}
