using System.Runtime.InteropServices;

namespace Streethaul.Desktop;

/// <summary>The memory that native libraries take from the system.</summary>
static partial class NativeHeap
{
    const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3;
    const int Kept = 1 << 29, Reserve = 1 << 25, LargestInHeap = 1 << 25;

    /// <summary>
    /// PERF: a software renderer takes and frees many megabytes in every frame. The C library of Linux gives them back to the
    /// system each time, which costs a fifth of the frame in page faults.
    /// </summary>
    public static void Keep()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetOption(MapThreshold, LargestInHeap);
            SetOption(TopPad, Reserve);
            SetOption(TrimThreshold, Kept);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries than glibc have no such switch.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
