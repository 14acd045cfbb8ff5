namespace Streethaul.Driving;

/// <summary>What breaks when a truck hits it, and how easily.</summary>
public sealed class BreakablePropSettings : AssetRecord
{
    /// <param name="mass">Kilograms.</param>
    /// <param name="breakImpulse">Newton seconds that the prop takes off a car that hits it head-on, at most.</param>
    /// <param name="minBreakSpeed">Metres a second.</param>
    /// <param name="kick">Share of the car's speed that the prop flies off with.</param>
    public sealed record Profile(
        SpawnClass spawnClass,
        float mass = 25,
        float breakImpulse = 3000,
        float minBreakSpeed = 2,
        float kick = 0.3f);

    public int carLayers = Layers.Everything;

    /// <summary>No prop takes more of a car's momentum than this share.</summary>
    public float maxSnapSpeedFraction = 0.5f;
    public Profile[] profiles = [];

    Dictionary<SpawnClass, Profile>? lookup;

    /// <summary>The running drive's; none in a drive without breakable things.</summary>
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
