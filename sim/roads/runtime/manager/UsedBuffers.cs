namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Gives new entities the buffers of removed ones, so that changing roads leave little garbage.</summary>
sealed class UsedBuffers<T>(EntityManager entities)
{
    readonly Stack<DynamicBuffer<T>> unused = new();

    public void GiveTo(Entity entity)
    {
        if (unused.TryPop(out var buffer))
            entities.Write<DynamicBuffer<T>>(entity) = buffer;
    }

    /// <summary>Call this right before the entity is destroyed.</summary>
    public void TakeFrom(Entity entity)
    {
        var buffer = entities.Buffer<T>(entity);
        buffer.Clear();
        unused.Push(buffer);
    }
}
