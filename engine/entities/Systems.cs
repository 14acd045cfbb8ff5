using System.Reflection;

namespace Streethaul.Entities;

/// <summary>Places a system or group in a group. Without it, it runs in <see cref="SimulationSystemGroup"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public class RunsInAttribute(Type group) : Attribute
{
    public Type Group => group;
    public bool OrderFirst { get; init; }
    public bool OrderLast { get; init; }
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

/// <summary>The system is not created with the world, but by whoever wants it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CreatedOnRequestAttribute : Attribute;

/// <summary>A step of the frame. Its queries are built once, in <see cref="OnCreate"/>.</summary>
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

    /// <summary>Components for which the system waits though no entity has ever had them.</summary>
    public IEnumerable<ComponentType> Lacks => required.SelectMany(static query => query.Unknown);

    protected internal virtual void OnCreate() { }
    protected virtual void OnStartRunning() { }
    protected abstract void OnUpdate();
    protected virtual void OnStopRunning() { }
    protected internal virtual void OnDestroy() { }

    /// <summary>The system is skipped while the query chooses nothing.</summary>
    protected void RunsOnlyWith(Query query) => required.Add(query);
    protected void RunsOnlyWith<T>() => RunsOnlyWith(Entities.Query().All<T>());

    public void Update()
    {
        Entities.Version++;
        bool runs = Enabled && required.TrueForAll(static query => !query.IsEmpty);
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
}

/// <summary>Decides how often a group runs when its turn comes.</summary>
public interface IGroupRate
{
    /// <summary>Asked before every run of the group, until it says no.</summary>
    bool ShouldRun(EntityWorld world);
}

/// <summary>Runs its members one after another: first the order-first ones, then the others, then the order-last ones,
/// each band sorted by its before and after rules and otherwise in the order in which the members came.</summary>
public abstract class SystemGroup : EntitySystem
{
    /// <summary>Replaced, never changed, so that members may come and go while the group runs.</summary>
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
            while (Rate.ShouldRun(World))
                UpdateMembers();
    }

    void UpdateMembers() => UpdateMembers(0, members.Length);

    void UpdateMembers(int first, int end)
    {
        // Members may come and go meanwhile: that replaces the array.
        EntitySystem[] running = members;
        for (int i = first; i < end; i++)
            World.Run(running[i]);
    }

    /// <summary>The members before one of them: a frame stops there for what isn't a system.</summary>
    internal void UpdateBefore(EntitySystem member)
    {
        if (Enabled)
            UpdateMembers(0, PlaceOf(member));
    }

    /// <summary>The members behind one of them.</summary>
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
        var waiting = members.OrderBy(Band).ToList();
        var order = new List<EntitySystem>();
        while (waiting.Count > 0)
        {
            EntitySystem next = waiting.Find(system => !waiting.Exists(other => other != system && Precedes(other, system)))
                ?? throw new InvalidOperationException(
                    $"The order of {string.Join(", ", waiting.Select(s => s.GetType().Name))} is circular.");
            waiting.Remove(next);
            order.Add(next);
        }
        members = [.. order];
    }

    int Band(EntitySystem system) => system.Place switch
    {
        { OrderFirst: true } place when place.Group == GetType() => -1,
        { OrderLast: true } place when place.Group == GetType() => 1,
        _ => 0,
    };

    bool Precedes(EntitySystem first, EntitySystem second) => Band(first) != Band(second)
        ? Band(first) < Band(second)
        : Says(first, second, before: true) || Says(second, first, before: false);

    static bool Says(EntitySystem system, EntitySystem sibling, bool before) =>
        Array.Exists(system.Order, rule => rule.Before == before && rule.Sibling == sibling.GetType());
}

/// <summary>Runs a group once for every fixed step that is due in the frame, with the step's length as the time that has passed.</summary>
public sealed class FixedRateCatchUp(float step) : IGroupRate
{
    WorldTime? frameTime;
    int done;

    public bool ShouldRun(EntityWorld world)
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

/// <summary>A point of the frame at which the changes recorded since the last time are made.</summary>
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
