using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Engine;

/// <summary>
/// Anything with an identity. Ids are never reused and 0 means none, so plain data may hold an id instead of a reference.
/// </summary>
public abstract class EngineObject
{
    static readonly Dictionary<int, EngineObject> listed = [];
    static int lastId;

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);
    public bool IsDestroyed { get; private set; }

    /// <summary>
    /// Finds a living scene object or component. Meshes, materials and textures are not listed: they belong to whoever made them.
    /// </summary>
    public static T? Find<T>(int id) where T : EngineObject
    {
        lock (listed)
            return listed.GetValueOrDefault(id) as T;
    }

    private protected void List()
    {
        lock (listed)
            listed[InstanceId] = this;
    }

    private protected void MarkDestroyed()
    {
        IsDestroyed = true;
        lock (listed)
            listed.Remove(InstanceId);
    }
}

public static class EngineObjectExtensions
{
    /// <summary>False for null and for a destroyed object, which counts as none although references to it remain.</summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? o) => o is { IsDestroyed: false };
}
