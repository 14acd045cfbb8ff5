namespace Streethaul.Sim;

public static class TypeHelper
{
    /// <summary>
    /// Finds a type by its full name, or else the first type whose name contains the text. Assemblies loaded last are searched first. An
    /// empty name finds nothing.
    /// </summary>
    public static Type? ByName(string name)
    {
        if (name == "")
            return null;
        var assemblies = AppDomain.CurrentDomain.GetAssemblies().Where(static assembly => !assembly.IsDynamic).Reverse().ToArray();
        return assemblies.Select(assembly => assembly.GetType(name)).FirstOrDefault(static type => type is not null)
            ?? assemblies
                .SelectMany(static assembly => assembly.GetTypes())
                .FirstOrDefault(type => type.Name.Contains(name, StringComparison.Ordinal));
    }
}
