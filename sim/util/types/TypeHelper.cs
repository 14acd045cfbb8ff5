namespace Streethaul.Sim;

public static class TypeHelper
{
    /// <summary>
    /// A type by its full name, or else the first whose name contains the text. What was loaded last is looked through first.
    /// </summary>
    public static Type? ByName(string name)
    {
        var assemblies = AppDomain.CurrentDomain.GetAssemblies().Where(static assembly => !assembly.IsDynamic).Reverse().ToArray();
        return assemblies.Select(assembly => assembly.GetType(name)).FirstOrDefault(static type => type is not null)
            ?? assemblies
                .SelectMany(static assembly => assembly.GetTypes())
                .FirstOrDefault(type => type.Name.Contains(name, StringComparison.Ordinal));
    }
}
