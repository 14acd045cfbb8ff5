using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Streethaul.Entities;

/// <summary>
/// Describes a component type for the storage. Any type can be a component: a plain record, an empty record (a tag), a
/// buffer, or a reference to an object.
/// </summary>
/// <remarks>
/// PERF: it isn't generic. A city has hundreds of component types, and the runtime would compile this class for each of them.
/// </remarks>
public sealed class ComponentType
{
    public const int MaxCount = 1024;

    static int count;

    internal readonly int Id = Interlocked.Increment(ref count) - 1;
    internal readonly bool IsCleanup;
    internal readonly bool IsBakingOnly;

    public readonly Type Type;
    readonly int size;
    readonly bool holdsReferences;

    /// <summary>Tags hold no data, so all chunks share this array.</summary>
    readonly Array? tagColumn;

    readonly IEntityBuffer? emptyBuffer;
    readonly Lazy<Action<Array, int, EntityMap>?> translateReferences;

    internal ComponentType(Type type, int size, bool holdsReferences)
    {
        Type = type;
        this.size = size;
        this.holdsReferences = holdsReferences;
        IsCleanup = typeof(IOutlivesEntity).IsAssignableFrom(type);
        IsBakingOnly = type.IsDefined(typeof(BakingOnlyAttribute));
        if (type.IsValueType && EntityFields.Of(type).Length == 0)
            tagColumn = Array.CreateInstance(type, ChunkStore.MaxCapacity);
        if (typeof(IEntityBuffer).IsAssignableFrom(type))
            emptyBuffer = (IEntityBuffer)Activator.CreateInstance(type)!;
        translateReferences = new(() => EntityFields.TranslationOf(type));
        if (Id >= MaxCount)
            throw new InvalidOperationException($"More than {MaxCount} component types.");
    }

    public static ComponentType Of<T>() => ComponentType<T>.Instance;

    public override string ToString() => Type.Name;

    internal Array NewColumn(int rows) => tagColumn ?? Array.CreateInstance(Type, rows);

    /// <summary>Sets the first value for a new entity: an empty buffer if the component is one, otherwise zeros.</summary>
    internal void Begin(Array column, int row)
    {
        if (emptyBuffer is not null)
            ((object[])column)[row] = emptyBuffer.Copy(null);
        else if (holdsReferences)
            Array.Clear(column, row, 1);
        else if (tagColumn is null)
            Unsafe.InitBlockUnaligned(ref Place(column, row), 0, (uint)size);
    }

    internal void Copy(Array from, int fromRow, Array to, int toRow)
    {
        if (holdsReferences)
            Array.Copy(from, fromRow, to, toRow, 1);
        else if (tagColumn is null)
            Unsafe.CopyBlockUnaligned(ref Place(to, toRow), ref Place(from, fromRow), (uint)size);
    }

    ref byte Place(Array column, int row) => ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(column), row * size);

    internal void Clear(Array column, int row)
    {
        if (holdsReferences)
            Array.Clear(column, row, 1);
    }

    internal void Clone(Array from, int fromRow, Array to, int toRow, EntityMap map)
    {
        if (emptyBuffer is not null)
            ((object[])to)[toRow] = ((IEntityBuffer[])from)[fromRow].Copy(map);
        else
        {
            Copy(from, fromRow, to, toRow);
            translateReferences.Value?.Invoke(to, toRow, map);
        }
    }
}

static class ComponentType<T>
{
    internal static readonly ComponentType Instance = new(
        typeof(T),
        Unsafe.SizeOf<T>(),
        RuntimeHelpers.IsReferenceOrContainsReferences<T>());

    internal static readonly int Index = Instance.Id;
}
