using System.Collections.Concurrent;

namespace Streethaul.Engine;

/// <summary>The objects of which a host has one of each type. Safe on all threads.</summary>
sealed class Services
{
    readonly ConcurrentDictionary<Type, object> all = [];

    public T? Get<T>() where T : class => all.GetValueOrDefault(typeof(T)) as T;

    public T GetOrNew<T>() where T : class, new() => (T)all.GetOrAdd(typeof(T), static _ => new T());

    public T GetOrNew<T>(Host host, Func<Host, T> create) where T : class =>
        (T)all.GetOrAdd(typeof(T), static (_, missing) => missing.create(missing.host), (host, create));

    public void Set<T>(T? service) where T : class
    {
        if (service is null)
            all.TryRemove(typeof(T), out _);
        else
            all[typeof(T)] = service;
    }

    /// <summary>Removes destroyed components. Each would otherwise keep its whole scene in memory.</summary>
    public void DropDestroyed()
    {
        foreach (var (type, service) in all)
            if (service is EngineObject { IsDestroyed: true })
                all.TryRemove(type, out _);
    }

    /// <summary>A service that fails is logged, because the others may still have something to save.</summary>
    public void DisposeAll()
    {
        foreach (var service in all.Values.OfType<IDisposable>().ToArray())
            try
            {
                service.Dispose();
            }
            catch (Exception e)
            {
                Log.Error($"{service.GetType().Name} failed at the end: {e}");
            }
        all.Clear();
    }
}
