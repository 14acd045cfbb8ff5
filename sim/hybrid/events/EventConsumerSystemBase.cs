namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Takes what other systems' loops report, at its next turn. A producer asks for a writer each time it runs; what several of them write
/// is read in the order in which they ran, whatever the number of threads.
/// </summary>
public abstract class EventConsumerSystemBase<TEvent> : SimpleSystemBase
{
    ParallelList<TEvent> written = new(), read = new();

    /// <summary>Good until the consumer runs.</summary>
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
