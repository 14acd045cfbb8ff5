using System.Reflection;
using Streethaul.Engine;

namespace Streethaul.Entities;

public record struct WorldTime(double ElapsedTime, float DeltaTime);

/// <summary>Entities and the systems that work on them.</summary>
public sealed class EntityWorld : IDisposable
{
    readonly Dictionary<Type, EntitySystem> systems = [];
    readonly WorldFrame frame;

    public EntityManager Entities { get; } = new();
    public WorldTime Time { get; set; }

    /// <summary>Whose frames the world runs in; null for a world that is stepped by itself.</summary>
    public Host? Host { get; internal set; }

    /// <summary>How many fixed steps the running frame takes.</summary>
    public int StepsDue { get; internal set; }

    /// <summary>Where the fixed steps have got to, in seconds.</summary>
    public double FixedTime { get; internal set; }

    /// <summary>
    /// Called in place of every system's update by whoever guards or measures systems; it has to call <see cref="EntitySystem.Update"/>.
    /// </summary>
    internal Action<EntitySystem>? Runner;

    public EntityWorld(params ReadOnlySpan<Assembly> assemblies)
    {
        frame = new WorldFrame(this);
        var automatic = new List<Type>();
        foreach (Assembly assembly in assemblies)
            foreach (Type type in assembly.GetTypes())
                if (type.IsSubclassOf(typeof(EntitySystem)) && !type.IsAbstract && !type.IsDefined(typeof(CreatedOnRequestAttribute)))
                    automatic.Add(type);
        // The compiler lists types by file, and a moved file must not change the order of systems that no rule orders.
        automatic.Sort(static (a, b) => string.CompareOrdinal(a.FullName, b.FullName));
        foreach (Type type in automatic)
            CreateInPlace(type);
    }

    public IEnumerable<EntitySystem> Systems => systems.Values;

    public T? Find<T>() where T : EntitySystem => (T?)systems.GetValueOrDefault(typeof(T));

    /// <summary>The world's system of this type; a new one is in no group yet.</summary>
    public T GetOrCreate<T>() where T : EntitySystem => (T)GetOrCreate(typeof(T));

    /// <summary>Adds a system to the group that its own attribute names.</summary>
    public void PutInPlace(EntitySystem system)
    {
        Type group = system.Place?.Group ?? typeof(SimulationSystemGroup);
        ((SystemGroup)GetOrCreate(group)).Add(system);
    }

    /// <summary>One whole frame of a world that no host steps.</summary>
    public void Update(float deltaTime) => frame.RunWhole(deltaTime);

    internal WorldFrame Frame => frame;

    internal void Run(EntitySystem system)
    {
        if (Runner is null)
            system.Update();
        else
            Runner(system);
    }

    public void Dispose()
    {
        foreach (EntitySystem system in systems.Values.Reverse())
            system.OnDestroy();
        systems.Clear();
    }

    internal EntitySystem GetOrCreate(Type type)
    {
        if (systems.TryGetValue(type, out EntitySystem? system))
            return system;
        system = (EntitySystem)Activator.CreateInstance(type)!;
        system.World = this;
        systems.Add(type, system);
        system.OnCreate();
        return system;
    }

    void CreateInPlace(Type type)
    {
        if (WorldFrame.Phases.Contains(type))
            return;
        Type group = type.GetCustomAttribute<RunsInAttribute>()?.Group ?? typeof(SimulationSystemGroup);
        ((SystemGroup)GetOrCreate(group)).Add(GetOrCreate(type));
    }
}
