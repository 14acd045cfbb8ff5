namespace Streethaul.Sim;

/// <summary>Settings that are stored in the component itself.</summary>
public abstract class RuntimeConfigUpdater<T> : RuntimeConfigAwaiter<T> where T : struct
{
    public abstract T CreateConfig();

    protected override void ConvertInternal(Entity entity, EntityManager dstManager) => dstManager.Add(entity, CreateConfig());
}

/// <summary>Settings that are stored in an immutable record, to which a component refers.</summary>
public abstract class RuntimeConfigUpdater<T, TBlobRef> : RuntimeConfigAwaiter<T> where T : struct where TBlobRef : class
{
    /// <summary>Creates the component that refers to this record.</summary>
    public abstract T CreateConfig(TBlobRef blobRef);

    public virtual T CreateConfig() => CreateConfig(CreateConfigBlob());

    /// <summary>Creates a record of the current values.</summary>
    protected abstract TBlobRef CreateConfigBlob();

    protected override void ConvertInternal(Entity entity, EntityManager dstManager) => dstManager.Add(entity, CreateConfig());
}
