using System.Runtime.InteropServices;

namespace Streethaul.Desktop;

/// <summary>Settings for the memory that native libraries allocate.</summary>
static partial class NativeHeap
{
    const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3;
    const int Kept = 1 << 29, Reserve = 1 << 25, LargestInHeap = 1 << 25; // bytes

    /// <summary>
    /// PERF: makes the C library of Linux keep freed memory. A software renderer allocates and frees many megabytes in every frame.
    /// Returning them to the system each time would cost a fifth of the frame.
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
            // C libraries other than glibc don't have this function.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
