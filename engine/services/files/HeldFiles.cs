using System.Diagnostics;

namespace Streethaul.Engine;

/// <summary>
/// Opens files that another program may hold. Programs that synchronise or scan files hold each of them for a moment, so it isn't damaged.
/// </summary>
public static class HeldFiles
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(3), pause = TimeSpan.FromMilliseconds(50);

    // The system's error numbers for a file that another program holds: on Linux, on macOS, and two on Windows.
    static readonly int[] errors = [11, 35, unchecked((int)0x80070020), unchecked((int)0x80070021)];

    public static bool IsHeld(IOException error) => errors.Contains(error.HResult);

    public static byte[] Read(string path) => Open(() => File.ReadAllBytes(path));

    /// <summary>Tries again for some seconds. If the file is still held then, the caller gets the exception.</summary>
    public static T Open<T>(Func<T> open)
    {
        for (var clock = Stopwatch.StartNew(); ; Thread.Sleep(pause))
            try
            {
                return open();
            }
            catch (IOException e) when (IsHeld(e) && clock.Elapsed < patience)
            { }
    }
}
