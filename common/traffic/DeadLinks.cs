/*
 * Checks the world once, while the private constructor runs, and hands the resulting set of names
 * out through In. The constructor sends every component of each entity that passes IsThere through
 * a reader, which ReaderOf picks once per component type. Readers box the value and pass it to
 * Check, which walks nested structs by reflection. A second loop then checks the road graph's own
 * neighbour lists.
 */
using System.Reflection;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>Searches all components of a running city for links to removed entities and removed paths.</summary>
sealed class DeadLinks
{
    delegate void Reader(Entity entity);

    /// <summary>
    /// Leaves static fields out. A struct may have a static field of its own type, on which
    /// HasLinks would otherwise recurse without end.
    /// </summary>
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly MethodInfo read = typeof(DeadLinks).GetMethod(nameof(Read), Any)!;
    static readonly MethodInfo readBuffer = typeof(DeadLinks).GetMethod(nameof(ReadBuffer), Any)!;
    /// <summary>
    /// An int says nothing about its meaning, so only ints with these names are treated as path
    /// indexes. A component with a path index under another name goes unchecked until that name is
    /// added here.
    /// </summary>
    static readonly HashSet<string> pathFields =
    [
        nameof(PathConnectionElement.GlobalPathIndex),
        nameof(TrafficPathComponent.CurrentGlobalPathIndex),
        nameof(TrafficDestinationComponent.NextGlobalPathIndex),
        nameof(TrafficChangeLaneComponent.TargetPathGlobalIndex),
    ];

    readonly EntityManager entities;
    readonly PathGraphSystem.Singleton graph;
    readonly Dictionary<ComponentType, Reader> readers = [];
    readonly HashSet<string> found = [];

    /// <summary>Returns the fields that hold dead links, as "component.field".</summary>
    public static HashSet<string> In(EntityManager entities) => new DeadLinks(entities).found;

    DeadLinks(EntityManager entities)
    {
        this.entities = entities;
        graph = entities.Singleton<PathGraphSystem.Singleton>();
        foreach (var entity in entities.All().Where(IsThere))
            foreach (var type in entities.TypesOf(entity))
                ReaderOf(type)(entity);
        // Indexes of removed paths stay within this range, so each one is tested before its
        // neighbours are read.
        for (var path = 0; path < graph.allPaths.Count; path++)
            if (graph.Exist(path))
                CheckNeighboursOf(path);
    }

    /// <summary>
    /// Whether the entity's links have to be valid. Templates are never on a road, and entities whose <see cref="PooledEventTag"/> is
    /// enabled are about to be removed.
    /// </summary>
    bool IsThere(Entity entity) => !entities.Has<EntityTemplate>(entity) && !entities.IsEnabled<PooledEventTag>(entity);

    void CheckNeighboursOf(int path)
    {
        int[] neighbours =
        [
            .. graph.GetConnectedPaths(path), .. graph.GetConnectedByPaths(path), .. graph.GetNeighbourPaths(path),
            .. graph.GetIntersectedPaths(path).ToArray().Select(crossing => crossing.IntersectedPathIndex),
        ];
        if (!neighbours.All(graph.Exist))
            found.Add("road graph");
    }

    /// <summary>
    /// Closes Read or ReadBuffer over the component type, or over T for a DynamicBuffer&lt;T&gt;,
    /// and binds it to this instance. Types without links get an empty reader, so their values are
    /// never boxed and their fields are examined only once.
    /// </summary>
    Reader ReaderOf(ComponentType type)
    {
        if (readers.TryGetValue(type, out var reader))
            return reader;
        var isBuffer = type.Type.IsGenericType && type.Type.GetGenericTypeDefinition() == typeof(DynamicBuffer<>);
        var element = isBuffer ? type.Type.GetGenericArguments()[0] : type.Type;
        reader = HasLinks(element)
            ? (isBuffer ? readBuffer : read).MakeGenericMethod(element).CreateDelegate<Reader>(this)
            : static _ => { };
        readers.Add(type, reader);
        return reader;
    }

    void Read<T>(Entity entity)
    {
        // A vehicle's last target lane means nothing until it changes lanes again, and the first one is 0.
        if (typeof(T) != typeof(TrafficChangeLaneComponent) || entities.IsEnabled<TrafficChangingLaneEventTag>(entity))
            Check(entities.Read<T>(entity)!, typeof(T).Name);
    }

    void ReadBuffer<T>(Entity entity)
    {
        foreach (var element in entities.Read<DynamicBuffer<T>>(entity).AsSpan())
            Check(element!, typeof(T).Name);
    }

    /// <summary>
    /// Primitives have to be excluded, since int itself has an instance field of type int and the
    /// recursion would not end. Reference types are excluded too, so links inside arrays or objects
    /// are not found.
    /// </summary>
    static bool HasLinks(Type type) =>
        type.IsValueType
        && !type.IsPrimitive
        && !type.IsEnum
        && type.GetFields(Any).Any(field => IsLink(field) || HasLinks(field.FieldType));

    static bool IsLink(FieldInfo field) =>
        field.FieldType == typeof(Entity) || field.FieldType == typeof(int) && pathFields.Contains(field.Name);

    void Check(object value, string name)
    {
        foreach (var field in value.GetType().GetFields(Any))
        {
            if (!IsLink(field) && !HasLinks(field.FieldType))
                continue;
            var held = field.GetValue(value);
            // Entity.Null and negative indexes mean "no link". The -1 that TestCar.Place writes to
            // NextGlobalPathIndex therefore passes, while 0 is a real index and has to exist.
            var isGone = held switch
            {
                Entity entity => entity != Entity.Null && !entities.Exists(entity),
                int path => path >= 0 && !graph.Exist(path),
                _ => false,
            };
            if (isGone)
                found.Add($"{name}.{field.Name}");
            else if (!IsLink(field))
                Check(held!, $"{name}.{field.Name}");
        }
    }
}
