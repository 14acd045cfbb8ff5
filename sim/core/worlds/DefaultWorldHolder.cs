namespace Streethaul.Sim;

/// <summary>Makes a host's world at its first use, so a scene without a simulation runs none.</summary>
public static class DefaultWorldHolder
{
    public static EntityWorld Of(Host host) => host.EntityWorld ??= new EntityWorld(WorldAssemblies.Of(host).All);

    /// <summary>A world with all groups, and the systems that nobody has to ask for.</summary>
    public static EntityWorld Create() => new(typeof(EntityWorld).Assembly, typeof(DefaultWorldHolder).Assembly);
}
