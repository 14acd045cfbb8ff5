namespace Streethaul.Sim;

/// <summary>
/// Creates and enables systems while a scene starts. Code that has a world uses the extension methods. The methods
/// without a world parameter use the running host's world.
/// </summary>
public static class DefaultWorldUtils
{
    public static EntityWorld DefaultWorld => DefaultWorldHolder.Of(Host.Current!);
    public static EntityManager EntityManager => DefaultWorld.Entities;

    /// <summary>Client and server share one world, so this always returns it.</summary>
    public static EntityWorld GetWorld(bool isClient, bool defaultIfMissing) => DefaultWorld;

    public static TSystem CreateAndAddSystemUnmanaged<TSystem, TGroup>(bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorld.CreateAndAddSystemUnmanaged<TSystem, TGroup>(ignoreDuplicate);

    public static TSystem CreateAndAddSystemUnmanaged<TSystem, TGroup>(this EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        Existing<TSystem>(world, ignoreDuplicate, nameof(CreateAndAddSystemUnmanaged)) ?? CreateIn<TSystem, TGroup>(world);

    /// <summary>Creates the system, and adds it to the group that its attribute names.</summary>
    public static TSystem CreateAndAddSystemUnmanaged<TSystem>(this EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem =>
        Existing<TSystem>(world, ignoreDuplicate, nameof(CreateAndAddSystemUnmanaged)) ?? CreateInPlace<TSystem>(world);

    public static TSystem CreateAndAddSystemManaged<TSystem, TGroup>(bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorld.CreateAndAddSystemManaged<TSystem, TGroup>(ignoreDuplicate);

    public static TSystem CreateAndAddSystemManaged<TSystem, TGroup>(this EntityWorld world, bool ignoreDuplicate = false)
        where TSystem : EntitySystem where TGroup : SystemGroup =>
        Existing<TSystem>(world, ignoreDuplicate, nameof(CreateAndAddSystemManaged)) ?? CreateIn<TSystem, TGroup>(world);

    /// <summary>Creates the system, and adds it to the group that its attribute names.</summary>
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

    /// <summary>Adds the system to the group only after its creation, so that its first update sees all that OnCreate has made.</summary>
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

    /// <summary>Unlike <see cref="SwitchActiveManagedSystem{T}(EntityWorld, bool)"/>, it throws if the system doesn't exist.</summary>
    public static void SwitchActiveUnmanagedSystem<T>(this EntityWorld world, bool isEnabled) where T : EntitySystem
    {
        var system = world.Find<T>() ?? throw new InvalidOperationException($"The world has no {typeof(T).Name}.");
        system.Enabled = isEnabled;
    }

    public static bool TryToGetConfig<T>(out T config, bool logException = false) => DefaultWorld.TryToGetConfig(out config, logException);

    /// <summary>Returns false if there are several configs, because it is unknown which one is valid.</summary>
    public static bool TryToGetConfig<T>(this EntityWorld world, out T config, bool logException = false)
    {
        var query = world.Entities.Query().Present<T>();
        var count = query.Count;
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

    /// <summary>Whether any entity template has this component.</summary>
    public static bool AnyTemplate<T>() => DefaultWorld.AnyTemplate<T>();
    public static bool AnyTemplate<T>(this EntityWorld world) =>
        world.Entities.Query().Present<T, EntityTemplate>().WithTemplates().Count > 0;
}
