using System.Reflection;

namespace Streethaul.Entities;

public record struct WorldTime(double ElapsedTime, float DeltaTime);

/// <summary>Entities and the systems that work on them.</summary>
public sealed class EntityWorld : IDisposable
{
    static readonly Type[] phases = [typeof(InitializationSystemGroup), typeof(SimulationSystemGroup), typeof(PresentationSystemGroup)];

    readonly Dictionary<Type, EntitySystem> systems = [];

    public EntityManager Entities { get; } = new();
    public WorldTime Time { get; set; }

    public EntityWorld(params ReadOnlySpan<Assembly> assemblies)
    {
        foreach (Type phase in phases)
            GetOrCreate(phase);
        foreach (Assembly assembly in assemblies)
            foreach (Type type in assembly.GetTypes())
                if (type.IsSubclassOf(typeof(EntitySystem)) && !type.IsAbstract && !type.IsDefined(typeof(CreatedOnRequestAttribute)))
                    CreateInPlace(type);
    }

    public T? Find<T>() where T : EntitySystem => (T?)systems.GetValueOrDefault(typeof(T));

    /// <summary>The world's system of this type; a new one is in no group yet.</summary>
    public T GetOrCreate<T>() where T : EntitySystem => (T)GetOrCreate(typeof(T));

    public void Update(float deltaTime)
    {
        Time = new WorldTime(Time.ElapsedTime + deltaTime, deltaTime);
        foreach (Type phase in phases)
            systems[phase].Update();
    }

    public void Dispose()
    {
        foreach (EntitySystem system in systems.Values.Reverse())
            system.OnDestroy();
        systems.Clear();
    }

    EntitySystem GetOrCreate(Type type)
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
        if (phases.Contains(type))
            return;
        Type group = type.GetCustomAttribute<RunsInAttribute>()?.Group ?? typeof(SimulationSystemGroup);
        ((SystemGroup)GetOrCreate(group)).Add(GetOrCreate(type));
    }
}
