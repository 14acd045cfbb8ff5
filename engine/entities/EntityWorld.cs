using System.Reflection;
using Streethaul.Engine;

namespace Streethaul.Entities;

public record struct WorldTime(double ElapsedTime, float DeltaTime);

/// <summary>A set of entities, and the systems that update them.</summary>
public sealed class EntityWorld : IDisposable
{
    readonly Dictionary<Type, EntitySystem> systems = [];
    readonly WorldFrame frame;

    public EntityManager Entities { get; } = new();
    public WorldTime Time { get; set; }

    /// <summary>The host whose frames update the world. Null if the world is updated on its own.</summary>
    public Host? Host { get; internal set; }

    /// <summary>The number of fixed steps in the running frame.</summary>
    public int StepsDue { get; internal set; }

    /// <summary>The time that the fixed steps have reached, in seconds.</summary>
    public double FixedTime { get; internal set; }

    /// <summary>
    /// If set, it is called instead of each system's update, to catch errors and measure time. It has to
    /// call <see cref="EntitySystem.Update"/>.
    /// </summary>
    internal Action<EntitySystem>? Runner;

    public EntityWorld(params ReadOnlySpan<Assembly> assemblies)
    {
        frame = new WorldFrame(this);
        var automatic = new List<Type>();
        foreach (var assembly in assemblies)
            foreach (var type in assembly.GetTypes())
                if (type.IsSubclassOf(typeof(EntitySystem)) && !type.IsAbstract && !type.IsDefined(typeof(CreatedOnRequestAttribute)))
                    automatic.Add(type);
        // The compiler lists types by file. Sorted by name, systems that no rule orders keep their order when a file is moved.
        automatic.Sort(static (a, b) => string.CompareOrdinal(a.FullName, b.FullName));
        foreach (var type in automatic)
            CreateInPlace(type);
    }

    public IEnumerable<EntitySystem> Systems => systems.Values;

    public T? Find<T>() where T : EntitySystem => (T?)systems.GetValueOrDefault(typeof(T));

    /// <summary>The world's system of this type. If it is created here, it isn't in any group yet.</summary>
    public T GetOrCreate<T>() where T : EntitySystem => (T)GetOrCreate(typeof(T));

    /// <summary>Adds a system to the group that its attribute names.</summary>
    public void PutInPlace(EntitySystem system)
    {
        var group = system.Place?.Group ?? typeof(SimulationSystemGroup);
        ((SystemGroup)GetOrCreate(group)).Add(system);
    }

    /// <summary>Runs one whole frame, for a world without a host.</summary>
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
        foreach (var system in systems.Values.Reverse())
            system.OnDestroy();
        systems.Clear();
    }

    internal EntitySystem GetOrCreate(Type type)
    {
        if (systems.TryGetValue(type, out var system))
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
        var group = type.GetCustomAttribute<RunsInAttribute>()?.Group ?? typeof(SimulationSystemGroup);
        ((SystemGroup)GetOrCreate(group)).Add(GetOrCreate(type));
    }
}
