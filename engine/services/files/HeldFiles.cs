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

    public static bool IsHeld(Exception error) => errors.Contains(error.HResult);

    public static byte[] Read(string path) => Open(() => File.ReadAllBytes(path));

    /// <summary>Reads what the next write would destroy. Returns null if that is nothing, as with a link that leads nowhere.</summary>
    /// <exception cref="IOException">Another program still holds the file.</exception>
    public static byte[]? ReadBeforeWriting(string path)
    {
        try
        {
            return File.Exists(path) ? Read(path) : null;
        }
        catch (IOException e) when (!IsHeld(e))
        {
            return null;
        }
    }

    /// <summary>Tries again for some seconds. If the file is still held then, the caller gets the exception.</summary>
    public static T Open<T>(Func<T> open) => Try(open, IsHeld);

    /// <summary>Renames a file, and replaces the one that had the name. If that one is held, Windows denies access to it.</summary>
    public static void Move(string from, string to)
    {
        bool Move()
        {
            File.Move(from, to, overwrite: true);
            return true;
        }
        Try(Move, static e => IsHeld(e) || OperatingSystem.IsWindows() && e is UnauthorizedAccessException);
    }

    static T Try<T>(Func<T> action, Func<Exception, bool> isHeld)
    {
        for (var clock = Stopwatch.StartNew(); ; Thread.Sleep(pause))
            try
            {
                return action();
            }
            catch (Exception e) when (isHeld(e) && clock.Elapsed < patience)
            { }
    }
}
