using System.Runtime.InteropServices;

namespace Streethaul.Bench;

/// <summary>
/// Counts how long the calling thread really runs: Linux interrupts it after every <see cref="Beat"/> of running time. While a virtual
/// machine is suspended there are no interrupts, whereas every clock goes on.
/// </summary>
sealed unsafe partial class Heartbeat
{
    /// <summary>Running time between two interrupts, in milliseconds.</summary>
    public const double Beat = 0.1;

    // These are constants of the system calls perf_event_open and mmap.
    const int OpenCounter = 298, SoftwareEvent = 1, ProcessorClock = 0, RecordsTime = 4, BytesPerRecord = 16;
    const int Page = 4096, Pages = 9, Readable = 1, Shared = 1, OffsetOfWritten = 1024;

    readonly long* written;

    public Heartbeat()
    {
        if (!OperatingSystem.IsLinux() || RuntimeInformation.ProcessArchitecture != Architecture.X64)
            return;
        var settings = new Settings
        {
            Kind = SoftwareEvent,
            Size = sizeof(Settings),
            Event = ProcessorClock,
            Period = (long)(Beat * 1e6),
            Records = RecordsTime
        };
        var file = Call(OpenCounter, &settings, ofThisThread: 0, onAnyProcessor: -1, alone: -1, 0);
        if (file < 0)
            return;
        var records = Map(null, Pages * Page, Readable, Shared, (int)file, 0);
        if (records != -1)
            written = (long*)(records + OffsetOfWritten);
    }

    /// <summary>False if the system doesn't allow such interrupts.</summary>
    public bool IsAlive => written != null;

    public double Milliseconds => Volatile.Read(ref *written) / BytesPerRecord * Beat;

    [StructLayout(LayoutKind.Sequential, Size = 64)]
    struct Settings
    {
        public int Kind, Size;
        public long Event, Period, Records;
    }

    [LibraryImport("libc", EntryPoint = "syscall")]
    private static partial long Call(long number, Settings* settings, long ofThisThread, long onAnyProcessor, long alone, long flags);

    [LibraryImport("libc", EntryPoint = "mmap")]
    private static partial nint Map(void* where, nint length, int access, int sharing, int file, nint start);
}
