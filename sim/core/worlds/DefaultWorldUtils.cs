namespace Streethaul.Sim;

/// <summary>The simulation's way to its world, and to put that world together while a scene starts.</summary>
public static class DefaultWorldUtils
{
    public static EntityWorld DefaultWorld => DefaultWorldHolder.Of(Host.Current!);
    public static EntityManager EntityManager => DefaultWorld.Entities;

    /// <summary>There is one world, whichever role asks.</summary>
    public static EntityWorld GetWorld(bool isClient, bool defaultIfMissing) => DefaultWorld;

    public static TSystem CreateAndAddSystemUnmanaged<TSystem, TGroup>(bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        CreateAndAddSystemUnmanaged<TSystem, TGroup>(DefaultWorld, ignoreDuplicate);

    public static TSystem CreateAndAddSystemUnmanaged<TSystem, TGroup>(EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        CreateAndAdd<TSystem, TGroup>(world, ignoreDuplicate, nameof(CreateAndAddSystemUnmanaged));

    public static TSystem CreateAndAddSystemManaged<TSystem, TGroup>(bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        CreateAndAddSystemManaged<TSystem, TGroup>(DefaultWorld, ignoreDuplicate);

    public static TSystem CreateAndAddSystemManaged<TSystem, TGroup>(EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        CreateAndAdd<TSystem, TGroup>(world, ignoreDuplicate, nameof(CreateAndAddSystemManaged));

    /// <summary>The system is complete before it belongs to the group, so its first update sees all that its creation made.</summary>
    static TSystem CreateAndAdd<TSystem, TGroup>(EntityWorld world, bool ignoreDuplicate, string operation)
        where TSystem : EntitySystem where TGroup : SystemGroup
    {
        if (world.Find<TSystem>() is { } existing)
        {
            if (!ignoreDuplicate) Log.Info($"DefaultWorldUtils. {operation} system {typeof(TSystem).Name} already exist");
            return existing;
        }
        var system = world.GetOrCreate<TSystem>();
        world.GetOrCreate<TGroup>().Add(system);
        return system;
    }

    public static void SwitchActiveManagedSystem<T>(bool isEnabled) where T : EntitySystem => SwitchActiveManagedSystem<T>(DefaultWorld, isEnabled);
    public static void SwitchActiveManagedSystem<T>(EntityWorld world, bool isEnabled) where T : EntitySystem => world.GetOrCreate<T>().Enabled = isEnabled;

    public static void SwitchActiveUnmanagedSystem<T>(bool isEnabled) where T : EntitySystem => SwitchActiveUnmanagedSystem<T>(DefaultWorld, isEnabled);

    /// <summary>Unlike the managed form, it needs a system that exists.</summary>
    public static void SwitchActiveUnmanagedSystem<T>(EntityWorld world, bool isEnabled) where T : EntitySystem =>
        (world.Find<T>() ?? throw new InvalidOperationException($"The world has no {typeof(T).Name}.")).Enabled = isEnabled;

    /// <summary>Two configs count as none: nobody could say which of them holds.</summary>
    public static bool TryToGetConfig<T>(out T config, bool logException = false)
    {
        var query = EntityManager.Query().Present<T>();
        int count = query.Count;
        config = count == 1 ? EntityManager.Read<T>(query.Single()) : default!;
        if (count == 1 || !logException) return count == 1;
        Log.Error(count == 0
            ? $"DefaultWorldUtils. TryToGetConfig {typeof(T).Name} config not exist"
            : $"DefaultWorldUtils. TryToGetConfig {typeof(T).Name} multiple configs {count} found");
        return false;
    }

    public static bool AnyEntity<T>() => EntityManager.Query().Present<T>().Count > 0;

    /// <summary>Whether a template brings this component.</summary>
    public static bool AnyTemplate<T>() => EntityManager.Query().Present<T, EntityTemplate>().WithTemplates().Count > 0;
}
