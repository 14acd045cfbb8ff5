using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Engine;

/// <summary>
/// Base of all objects with an id. Ids are never used again, and 0 means none, so plain data can store an id instead of a reference.
/// </summary>
public abstract class EngineObject
{
    static readonly Dictionary<int, EngineObject> listed = [];
    static int lastId;

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);
    public bool IsDestroyed { get; private set; }

    /// <summary>
    /// Finds a scene object or component by its id, unless it has been destroyed. Meshes, materials and textures can't be found this way.
    /// </summary>
    public static T? Find<T>(int id) where T : EngineObject
    {
        lock (listed)
            return listed.GetValueOrDefault(id) as T;
    }

    private protected void Register()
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
    /// <summary>False for null and for an object that has been destroyed, although references to it remain.</summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? o) => o is { IsDestroyed: false };
}
