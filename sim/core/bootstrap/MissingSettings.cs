namespace Streethaul.Sim;

/// <summary>Logs which systems don't run because the scene lacks their settings.</summary>
static class MissingSettings
{
    public static void Report(EntityWorld city)
    {
        var missing =
            from system in city.Systems
            from component in system.Lacks
            where HoldsSettings(component.Type)
            group system.GetType().Name by component;
        foreach (var systems in missing)
            Log.Warning($"Nothing gives this city a {systems.Key}, so these systems don't run: {string.Join(", ", systems.Distinct())}");
    }

    /// <summary>Nearly all components with shared settings keep them in a field of this name.</summary>
    static bool HoldsSettings(Type component) => component.GetField("Config") is not null;
}
