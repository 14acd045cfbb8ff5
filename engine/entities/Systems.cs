using System.Reflection;

namespace Streethaul.Entities;

/// <summary>
/// Names the group in which a system or group runs. Without this attribute, it runs in <see cref="SimulationSystemGroup"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public class RunsInAttribute(Type group) : Attribute
{
    public Type Group => group;

    // PERF: these are fields, because the runtime generates code for each attribute that sets a property.
    public bool OrderFirst;
    public bool OrderLast;
}

public sealed class RunsInAttribute<TGroup>() : RunsInAttribute(typeof(TGroup)) where TGroup : SystemGroup;

[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public abstract class UpdateOrderAttribute(Type sibling, bool before) : Attribute
{
    internal Type Sibling => sibling;
    internal bool Before => before;
}

public sealed class RunsBeforeAttribute<TSibling>() : UpdateOrderAttribute(typeof(TSibling), before: true);
public sealed class RunsAfterAttribute<TSibling>() : UpdateOrderAttribute(typeof(TSibling), before: false);

/// <summary>Marks a system that isn't created with the world, but only when code asks for it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CreatedOnRequestAttribute : Attribute;

/// <summary>
/// A piece of the simulation that runs whenever its group does, mostly once a frame. Its queries are built once, in <see cref="OnCreate"/>.
/// </summary>
public abstract class EntitySystem
{
    readonly List<Query> required = [];
    bool running;

    protected EntitySystem()
    {
        Place = GetType().GetCustomAttribute<RunsInAttribute>();
        Order = [.. GetType().GetCustomAttributes<UpdateOrderAttribute>()];
    }

    internal RunsInAttribute? Place { get; }
    internal UpdateOrderAttribute[] Order { get; }

    public EntityWorld World { get; internal set; } = null!;
    public EntityManager Entities => World.Entities;
    public bool Enabled { get; set; } = true;

    /// <summary>Components that the system needs in order to run, but which no entity has ever had.</summary>
    public IEnumerable<ComponentType> Lacks => required.SelectMany(static query => query.Unknown);

    protected internal virtual void OnCreate() { }
    protected virtual void OnStartRunning() { }
    protected abstract void OnUpdate();
    protected virtual void OnStopRunning() { }
    protected internal virtual void OnDestroy() { }

    /// <summary>Skips the system while the query selects no entity.</summary>
    protected void RunsOnlyWith(Query query) => required.Add(query);
    protected void RunsOnlyWith<T>() => RunsOnlyWith(Entities.Query().All<T>());

    public void Update()
    {
        Entities.Version++;
        var runs = Enabled && HasRequired();
        if (runs != running)
        {
            running = runs;
            if (runs)
                OnStartRunning();
            else
                OnStopRunning();
        }
        if (runs)
            OnUpdate();
        Entities.Version++;
    }

    bool HasRequired()
    {
        foreach (var query in required)
            if (query.IsEmpty)
                return false;
        return true;
    }
}

/// <summary>Decides how often a group runs in a frame.</summary>
public interface IGroupRate
{
    /// <summary>Prepares the next run of the group. Returns false if the group doesn't run again in this frame.</summary>
    bool BeginNextRun(EntityWorld world);
}

/// <summary>
/// Runs its members one after another: first those with OrderFirst, then the others, then those with OrderLast. Each of these three parts
/// is sorted by RunsBefore and RunsAfter, and otherwise by when the members were added.
/// </summary>
public abstract class SystemGroup : EntitySystem
{
    /// <summary>The members. A change replaces the array, so that members can be added and removed while the group runs.</summary>
    EntitySystem[] members = [];
    bool sorted = true;

    public IGroupRate? Rate { get; set; }

    public IReadOnlyList<EntitySystem> Members
    {
        get
        {
            if (!sorted)
                Sort();
            return members;
        }
    }

    public void Add(EntitySystem system)
    {
        if (members.Contains(system))
            return;
        members = [.. members, system];
        sorted = false;
    }

    public void Remove(EntitySystem system) => members = [.. members.Where(member => member != system)];

    protected override void OnUpdate()
    {
        if (!sorted)
            Sort();
        if (Rate == null)
            UpdateMembers();
        else
            while (Rate.BeginNextRun(World))
                UpdateMembers();
    }

    void UpdateMembers() => UpdateMembers(0, members.Length);

    void UpdateMembers(int first, int end)
    {
        // Members that are added or removed meanwhile don't change this array.
        var running = members;
        for (var i = first; i < end; i++)
            World.Run(running[i]);
    }

    /// <summary>Runs the members before the given one. The host then does its own work, such as the physics.</summary>
    internal void UpdateBefore(EntitySystem member)
    {
        if (Enabled)
            UpdateMembers(0, PlaceOf(member));
    }

    /// <summary>Runs the members after the given one.</summary>
    internal void UpdateAfter(EntitySystem member)
    {
        if (Enabled)
            UpdateMembers(PlaceOf(member) + 1, members.Length);
    }

    int PlaceOf(EntitySystem member)
    {
        if (!sorted)
            Sort();
        return Array.IndexOf(members, member);
    }

    void Sort()
    {
        sorted = true;
        var waiting = members.OrderBy(RankOf).ToList();
        var order = new List<EntitySystem>();
        while (waiting.Count > 0)
        {
            var next = waiting.Find(system => !waiting.Exists(other => other != system && Precedes(other, system)))
                ?? throw new InvalidOperationException(
                    $"The order of {string.Join(", ", waiting.Select(s => s.GetType().Name))} is circular.");
            waiting.Remove(next);
            order.Add(next);
        }
        members = [.. order];
    }

    int RankOf(EntitySystem system) => system.Place switch
    {
        { OrderFirst: true } place when place.Group == GetType() => -1,
        { OrderLast: true } place when place.Group == GetType() => 1,
        _ => 0,
    };

    bool Precedes(EntitySystem first, EntitySystem second) => RankOf(first) != RankOf(second)
        ? RankOf(first) < RankOf(second)
        : HasRule(first, second, before: true) || HasRule(second, first, before: false);

    static bool HasRule(EntitySystem system, EntitySystem sibling, bool before) =>
        Array.Exists(system.Order, rule => rule.Before == before && rule.Sibling == sibling.GetType());
}

/// <summary>Runs a group once for every fixed step of the frame. While it runs, the world's time is that of the step.</summary>
public sealed class FixedRateCatchUp(float step) : IGroupRate
{
    WorldTime? frameTime;
    int done;

    public bool BeginNextRun(EntityWorld world)
    {
        frameTime ??= world.Time;
        if (done == world.StepsDue)
        {
            world.Time = frameTime.Value;
            frameTime = null;
            done = 0;
            return false;
        }
        done++;
        world.Time = new WorldTime(world.FixedTime + done * step, step);
        return true;
    }
}

public sealed class InitializationSystemGroup : SystemGroup;
public sealed class SimulationSystemGroup : SystemGroup;
public sealed class PresentationSystemGroup : SystemGroup;

/// <summary>A point in the frame at which recorded changes to entities are made.</summary>
public abstract class CommandBufferSystem : EntitySystem
{
    public EntityCommandBuffer Commands { get; private set; } = null!;
    protected internal override void OnCreate() => Commands = new EntityCommandBuffer(Entities);
    protected override void OnUpdate() => Commands.Playback();
}

[RunsIn<InitializationSystemGroup>(OrderFirst = true)]
public sealed class BeginInitialization : CommandBufferSystem;
[RunsIn<InitializationSystemGroup>(OrderLast = true)]
public sealed class EndInitialization : CommandBufferSystem;
[RunsIn<SimulationSystemGroup>(OrderFirst = true)]
public sealed class BeginSimulation : CommandBufferSystem;
[RunsIn<SimulationSystemGroup>(OrderLast = true)]
public sealed class EndSimulation : CommandBufferSystem;
[RunsIn<PresentationSystemGroup>(OrderFirst = true)]
public sealed class BeginPresentation : CommandBufferSystem;
