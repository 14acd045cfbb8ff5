namespace Streethaul.Sim;

/// <summary>
/// Puts a world together while a scene starts. Whoever has a world calls these operations on it: systems have theirs, and components find
/// it through their host. The forms without a world are for callers from outside, and mean that of the running host.
/// </summary>
public static class DefaultWorldUtils
{
    public static EntityWorld DefaultWorld => DefaultWorldHolder.Of(Host.Current!);
    public static EntityManager EntityManager => DefaultWorld.Entities;

    /// <summary>There is one world, whichever role asks.</summary>
    public static EntityWorld GetWorld(bool isClient, bool defaultIfMissing) => DefaultWorld;

    public static TSystem CreateAndAddSystemUnmanaged<TSystem, TGroup>(bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorld.CreateAndAddSystemUnmanaged<TSystem, TGroup>(ignoreDuplicate);

    public static TSystem CreateAndAddSystemUnmanaged<TSystem, TGroup>(this EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        Existing<TSystem>(world, ignoreDuplicate, nameof(CreateAndAddSystemUnmanaged)) ?? CreateIn<TSystem, TGroup>(world);

    /// <summary>Runs the system in the group that its own attribute names.</summary>
    public static TSystem CreateAndAddSystemUnmanaged<TSystem>(this EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem =>
        Existing<TSystem>(world, ignoreDuplicate, nameof(CreateAndAddSystemUnmanaged)) ?? CreateInPlace<TSystem>(world);

    public static TSystem CreateAndAddSystemManaged<TSystem, TGroup>(bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorld.CreateAndAddSystemManaged<TSystem, TGroup>(ignoreDuplicate);

    public static TSystem CreateAndAddSystemManaged<TSystem, TGroup>(this EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        Existing<TSystem>(world, ignoreDuplicate, nameof(CreateAndAddSystemManaged)) ?? CreateIn<TSystem, TGroup>(world);

    /// <summary>Runs the system in the group that its own attribute names.</summary>
    public static TSystem CreateAndAddSystemManaged<TSystem>(this EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem =>
        Existing<TSystem>(world, ignoreDuplicate, nameof(CreateAndAddSystemManaged)) ?? CreateInPlace<TSystem>(world);

    static TSystem? Existing<TSystem>(EntityWorld world, bool ignoreDuplicate, string operation) where TSystem : EntitySystem
    {
        var existing = world.Find<TSystem>();
        if (existing is not null && !ignoreDuplicate)
            Log.Info($"DefaultWorldUtils. {operation} system {typeof(TSystem).Name} already exist");
        return existing;
    }

    /// <summary>The system is complete before it belongs to the group, so its first update sees all that its creation made.</summary>
    static TSystem CreateIn<TSystem, TGroup>(EntityWorld world) where TSystem : EntitySystem where TGroup : SystemGroup
    {
        var system = world.GetOrCreate<TSystem>();
        world.GetOrCreate<TGroup>().Add(system);
        return system;
    }

    static TSystem CreateInPlace<TSystem>(EntityWorld world) where TSystem : EntitySystem
    {
        var system = world.GetOrCreate<TSystem>();
        world.PutInPlace(system);
        return system;
    }

    public static void SwitchActiveManagedSystem<T>(bool isEnabled) where T : EntitySystem =>
        DefaultWorld.SwitchActiveManagedSystem<T>(isEnabled);

    public static void SwitchActiveManagedSystem<T>(this EntityWorld world, bool isEnabled) where T : EntitySystem =>
        world.GetOrCreate<T>().Enabled = isEnabled;

    public static void SwitchActiveUnmanagedSystem<T>(bool isEnabled) where T : EntitySystem =>
        DefaultWorld.SwitchActiveUnmanagedSystem<T>(isEnabled);

    /// <summary>Unlike the managed form, it needs a system that exists.</summary>
    public static void SwitchActiveUnmanagedSystem<T>(this EntityWorld world, bool isEnabled) where T : EntitySystem
    {
        T system = world.Find<T>() ?? throw new InvalidOperationException($"The world has no {typeof(T).Name}.");
        system.Enabled = isEnabled;
    }

    public static bool TryToGetConfig<T>(out T config, bool logException = false) => DefaultWorld.TryToGetConfig(out config, logException);

    /// <summary>Two configs count as none: nobody could say which of them holds.</summary>
    public static bool TryToGetConfig<T>(this EntityWorld world, out T config, bool logException = false)
    {
        var query = world.Entities.Query().Present<T>();
        int count = query.Count;
        config = count == 1 ? world.Entities.Read<T>(query.Single()) : default!;
        if (count == 1 || !logException)
            return count == 1;
        Log.Error(count == 0
            ? $"DefaultWorldUtils. TryToGetConfig {typeof(T).Name} config not exist"
            : $"DefaultWorldUtils. TryToGetConfig {typeof(T).Name} multiple configs {count} found");
        return false;
    }

    public static bool AnyEntity<T>() => DefaultWorld.AnyEntity<T>();
    public static bool AnyEntity<T>(this EntityWorld world) => world.Entities.Query().Present<T>().Count > 0;

    /// <summary>Whether a template brings this component.</summary>
    public static bool AnyTemplate<T>() => DefaultWorld.AnyTemplate<T>();
    public static bool AnyTemplate<T>(this EntityWorld world) =>
        world.Entities.Query().Present<T, EntityTemplate>().WithTemplates().Count > 0;
}
