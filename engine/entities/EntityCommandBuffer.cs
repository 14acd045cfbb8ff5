using System.Runtime.ExceptionServices;

namespace Streethaul.Entities;

/// <summary>
/// Records changes to entities, which are made later. Any thread may record. The changes are made in the order in which a single
/// thread would have recorded them. A new entity has its handle at once, but exists only after the playback. Changes to an entity
/// that has been destroyed by then are skipped.
/// </summary>
public sealed class EntityCommandBuffer(EntityManager entities)
{
    /// <param name="Change">The method that makes the change. It takes a value of the type that <see cref="Arguments{T}"/> stores.</param>
    /// <param name="Index">The index of this value in the arguments.</param>
    readonly record struct Command(Delegate Change, Entity Entity, bool Creates, Arguments Arguments, int Index);

    abstract class Arguments
    {
        internal int Count;
        internal abstract void Play(EntityManager entities, in Command command);
        internal abstract void Clear();
    }

    /// <summary>
    /// The arguments of one thread's commands that have the same type. The array is typed, so that recording allocates no memory.
    /// </summary>
    /// <remarks>PERF: an array instead of a list, because the runtime would compile a list's methods for each type.</remarks>
    sealed class Arguments<T> : Arguments
    {
        T[] values = new T[16];

        internal int Add(T value)
        {
            if (Count == values.Length)
                Array.Resize(ref values, 2 * Count);
            values[Count] = value;
            return Count++;
        }

        internal override void Play(EntityManager entities, in Command command) =>
            ((Action<EntityManager, Entity, T>)command.Change)(entities, command.Entity, values[command.Index]);

        internal override void Clear()
        {
            Array.Clear(values, 0, Count);
            Count = 0;
        }
    }

    readonly ParallelList<Command> commands = new();
    readonly Dictionary<Type, Arguments>[] arguments =
        [.. Enumerable.Range(0, JobScheduler.MaxThreads).Select(_ => new Dictionary<Type, Arguments>())];

    /// <summary>
    /// Creates an entity. It isn't allowed in parallel loops: the handles would depend on timing, and random numbers are derived from them.
    /// </summary>
    public Entity Create(params ComponentType[] types)
    {
        JobScheduler.ThrowInLoops();
        var entity = entities.Reserve();
        Record(entity, types, static (entities, entity, types) => entities.Place(entity, types), creates: true);
        return entity;
    }

    /// <summary>Creates a copy of a template. Like <see cref="Create"/>, it isn't allowed in parallel loops.</summary>
    public Entity Instantiate(Entity template)
    {
        JobScheduler.ThrowInLoops();
        var entity = entities.Reserve();
        Record(entity, template, static (entities, entity, template) => entities.Instantiate(template, entity), creates: true);
        return entity;
    }

    public void Destroy(Entity entity) =>
        Record(entity, default(Entity), static (entities, entity, _) => entities.Destroy(entity));

    /// <summary>Adds a component with its default value. If the entity already has it, nothing changes.</summary>
    public void Add<T>(Entity entity) => Add(entity, ComponentType.Of<T>());

    void Add(Entity entity, ComponentType type) =>
        Record(entity, type, static (entities, entity, type) => entities.Add(entity, type));

    /// <summary>Adds a component, or sets its value if the entity already has it.</summary>
    public void Add<T>(Entity entity, T value) =>
        Record(entity, value, static (entities, entity, value) => entities.Add(entity, value));

    public void Set<T>(Entity entity, T value) =>
        Record(entity, value, static (entities, entity, value) => entities.Write<T>(entity) = value);

    public void Remove<T>(Entity entity) => Remove(entity, ComponentType.Of<T>());

    public void Remove(Entity entity, ComponentType type) =>
        Record(entity, type, static (entities, entity, type) => entities.Remove(entity, type));

    public void SetEnabled<T>(Entity entity, bool enabled) => SetEnabled(entity, ComponentType.Of<T>(), enabled);

    void SetEnabled(Entity entity, ComponentType type, bool enabled) =>
        Record(entity, (Type: type, On: enabled), static (entities, entity, change) => entities.SetEnabled(entity, change.Type, change.On));

    public void Append<T>(Entity entity, T element) =>
        Record(entity, element, static (entities, entity, element) => entities.Buffer<T>(entity).Add(element));

    /// <summary>Runs any change during the playback. It sees the results of all changes before it.</summary>
    public void Run(Entity entity, Action<EntityManager, Entity> change) =>
        Record(entity, change, static (entities, entity, change) => change(entities, entity));

    /// <summary>Makes all changes. If one fails, the others are made anyway, and the error is thrown at the end.</summary>
    public void Playback()
    {
        ExceptionDispatchInfo? failure = null;
        foreach (ref readonly var command in commands)
        {
            try
            {
                if (command.Creates || entities.Exists(command.Entity))
                    command.Arguments.Play(entities, command);
            }
            catch (Exception e)
            {
                failure ??= ExceptionDispatchInfo.Capture(e);
            }
        }
        Clear();
        failure?.Throw();
    }

    void Clear()
    {
        commands.Clear();
        foreach (var lane in arguments)
            foreach (var recorded in lane.Values)
                if (recorded.Count > 0)
                    recorded.Clear();
    }

    void Record<T>(Entity entity, T value, Action<EntityManager, Entity, T> change, bool creates = false)
    {
        var lane = arguments[JobScheduler.Worker];
        if (!lane.TryGetValue(typeof(T), out var found))
            lane[typeof(T)] = found = new Arguments<T>();
        var index = ((Arguments<T>)found).Add(value);
        commands.Add(new Command(change, entity, creates, found, index));
    }
}
