namespace Streethaul.Sim;

/// <summary>Creates a host's entity world when it is first used, so a scene without a simulation has none.</summary>
public static class DefaultWorldHolder
{
    public static EntityWorld Of(Host host) => host.EntityWorld ??= new EntityWorld(WorldAssemblies.Of(host).All);

    /// <summary>Creates a world with all groups, and all systems that aren't created on request.</summary>
    public static EntityWorld Create() => new(typeof(EntityWorld).Assembly, typeof(DefaultWorldHolder).Assembly);
}
