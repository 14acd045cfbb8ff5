namespace Streethaul.Sim;

/// <summary>Settings that are a component themselves.</summary>
public abstract class RuntimeConfigUpdater<T> : RuntimeConfigAwaiter<T> where T : struct
{
    public abstract T CreateConfig();

    protected override void ConvertInternal(Entity entity, EntityManager dstManager) => dstManager.Add(entity, CreateConfig());
}

/// <summary>Settings that are an immutable record, which a component names.</summary>
public abstract class RuntimeConfigUpdater<T, TBlobRef> : RuntimeConfigAwaiter<T> where T : struct where TBlobRef : class
{
    /// <summary>The component that names this record.</summary>
    public abstract T CreateConfig(TBlobRef blobRef);

    public virtual T CreateConfig() => CreateConfig(CreateConfigBlob());

    /// <summary>A new record of the present values.</summary>
    protected abstract TBlobRef CreateConfigBlob();

    protected override void ConvertInternal(Entity entity, EntityManager dstManager) => dstManager.Add(entity, CreateConfig());
}
