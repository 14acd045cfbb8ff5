namespace Streethaul.Sim;

/// <summary>Systems without their settings just don't run. Whoever forgets some hears of it here, when the city has started.</summary>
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

    /// <summary>As all shared settings, it has them in a field of that name.</summary>
    static bool HoldsSettings(Type component) => component.GetField("Config") is not null;
}
