using System.Reflection;

namespace Streethaul.Sim;

/// <summary>
/// The assemblies that contain the systems of a host's worlds and the bakers of its scenes. An assembly that builds on
/// the simulation must be added before its scene is baked.
/// </summary>
public sealed class WorldAssemblies
{
    readonly List<Assembly> assemblies = [typeof(EntityWorld).Assembly, typeof(WorldAssemblies).Assembly];

    public Assembly[] All => [.. assemblies];

    public static WorldAssemblies Of(Host host) => host.ServiceOrNew<WorldAssemblies>();

    public void Add(Assembly assembly)
    {
        if (!assemblies.Contains(assembly))
            assemblies.Add(assembly);
    }
}
