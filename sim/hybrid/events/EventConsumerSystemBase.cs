namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Handles the events that other systems have written since it last ran. A producer asks for a writer each time it runs. The events are
/// read in the order in which their producers ran, whatever the number of threads.
/// </summary>
public abstract class EventConsumerSystemBase<TEvent> : SimpleSystemBase
{
    ParallelList<TEvent> written = new(), read = new();

    /// <summary>The writer is valid until the consumer runs.</summary>
    public ParallelList<TEvent> CreateConsumerWriter() => written;

    protected override void OnUpdate()
    {
        if (written.Count == 0)
            return;
        (written, read) = (read, written);
        Consume(read);
        read.Clear();
    }

    protected abstract void Consume(ParallelList<TEvent> events);
}
