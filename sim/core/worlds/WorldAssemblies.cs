using System.Reflection;

namespace Streethaul.Sim;

/// <summary>
/// From where a host's worlds take their systems, and its scenes their bakers. Whatever is
/// built on top of the simulation adds itself before its scene is baked.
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
