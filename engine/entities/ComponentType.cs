using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Streethaul.Entities;

/// <summary>What the storage has to know of a component type. Any type serves as a component:
/// a plain record, an empty record (a tag), a buffer or a reference to an object.</summary>
public abstract class ComponentType
{
    public const int MaxCount = 1024;

    static int count;

    internal readonly int Id = Interlocked.Increment(ref count) - 1;
    internal readonly bool IsCleanup;
    internal readonly bool IsBakingOnly;

    private protected ComponentType(Type type)
    {
        IsCleanup = typeof(IOutlivesEntity).IsAssignableFrom(type);
        IsBakingOnly = type.IsDefined(typeof(BakingOnlyAttribute));
        if (Id >= MaxCount)
            throw new InvalidOperationException($"More than {MaxCount} component types.");
    }

    public static ComponentType Of<T>() => ComponentType<T>.Instance;

    internal abstract Array NewColumn();

    /// <summary>Gives a new entity its first value: an empty buffer where the component is one.</summary>
    internal abstract void Begin(Array column, int row);
    internal abstract void Copy(Array from, int fromRow, Array to, int toRow);
    internal abstract void Clear(Array column, int row);
    internal abstract void Clone(Array from, int fromRow, Array to, int toRow, EntityMap map);
    internal abstract bool HasValue(Array column, int row, object value);
}

sealed class ComponentType<T> : ComponentType
{
    internal static readonly ComponentType<T> Instance = new();
    internal static readonly int Index = Instance.Id;

    /// <summary>Tags hold no data, so all their columns are this one.</summary>
    static readonly T[]? tagColumn =
        typeof(T).IsValueType && Fields(typeof(T)).Length == 0 ? new T[ChunkStore.Capacity] : null;

    delegate ref Entity EntityField(ref T component);
    static readonly EntityField[] entityFields = [.. EntityFields(typeof(T), []).Select(Access)];
    static readonly Func<T, EntityMap, T>? cloneBuffer = BufferCloner();
    static readonly Func<T>? newBuffer = cloneBuffer is null ? null : Activator.CreateInstance<T>;

    ComponentType() : base(typeof(T)) { }

    public override string ToString() => typeof(T).Name;

    internal override Array NewColumn() => tagColumn ?? new T[ChunkStore.Capacity];

    internal override void Begin(Array column, int row)
    {
        if (newBuffer is not null) Column(column)[row] = newBuffer();
        else if (tagColumn is null) Column(column)[row] = default!;
    }

    internal override bool HasValue(Array column, int row, object value) => EqualityComparer<T>.Default.Equals(Column(column)[row], (T)value);

    /// <summary>What <see cref="EntityManager.Add{T}(Entity)"/> gives an entity.</summary>
    internal static T First() => newBuffer is null ? default! : newBuffer();

    internal override void Copy(Array from, int fromRow, Array to, int toRow) =>
        Column(to)[toRow] = Column(from)[fromRow];

    internal override void Clear(Array column, int row)
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Column(column)[row] = default!;
    }

    internal override void Clone(Array from, int fromRow, Array to, int toRow, EntityMap map)
    {
        ref T copy = ref Column(to)[toRow];
        copy = Column(from)[fromRow];
        if (cloneBuffer != null)
            copy = cloneBuffer(copy, map);
        Remap(ref copy, map);
    }

    internal static T[] Column(Array column) => Unsafe.As<T[]>(column);

    static void Remap(ref T component, EntityMap map)
    {
        foreach (EntityField field in entityFields)
        {
            ref Entity entity = ref field(ref component);
            entity = map.Translate(entity);
        }
    }

    static FieldInfo[] Fields(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);

    /// <summary>The ways from a component through its plain records to the entities it names.</summary>
    static IEnumerable<FieldInfo[]> EntityFields(Type type, FieldInfo[] path)
    {
        if (type == typeof(Entity))
            return [path];
        if (!type.IsValueType || type.IsPrimitive || type.IsEnum)
            return [];
        return Fields(type).SelectMany(field => EntityFields(field.FieldType, [.. path, field]));
    }

    static EntityField Access(FieldInfo[] path)
    {
        var method = new DynamicMethod("EntityField", typeof(Entity).MakeByRefType(), [typeof(T).MakeByRefType()],
            typeof(ComponentType<T>).Module, skipVisibility: true);
        ILGenerator code = method.GetILGenerator();
        code.Emit(OpCodes.Ldarg_0);
        foreach (FieldInfo field in path)
            code.Emit(OpCodes.Ldflda, field);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<EntityField>();
    }

    static Func<T, EntityMap, T>? BufferCloner()
    {
        if (!typeof(T).IsGenericType || typeof(T).GetGenericTypeDefinition() != typeof(DynamicBuffer<>))
            return null;
        Type element = typeof(T).GetGenericArguments()[0];
        return typeof(ComponentType<>).MakeGenericType(element)
            .GetMethod(nameof(CloneBuffer), BindingFlags.Static | BindingFlags.NonPublic)!
            .CreateDelegate<Func<T, EntityMap, T>>();
    }

    static DynamicBuffer<T> CloneBuffer(DynamicBuffer<T> buffer, EntityMap map)
    {
        DynamicBuffer<T> copy = buffer.Clone();
        foreach (ref T element in copy)
            Remap(ref element, map);
        return copy;
    }
}
