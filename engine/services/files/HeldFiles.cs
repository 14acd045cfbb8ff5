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

    /// <summary>
    /// Whether the file is in use or write-protected. These are one answer, because Windows also denies access to a file that is in use.
    /// </summary>
    public static bool IsHeld(Exception error) => error is UnauthorizedAccessException || errors.Contains(error.HResult);

    /// <summary>Whether the file may be free in a moment. Only on Windows may a denied access mean that.</summary>
    static bool IsWorthWaiting(Exception error) =>
        IsHeld(error) && (OperatingSystem.IsWindows() || error is not UnauthorizedAccessException);

    /// <summary>Returns null if there is nothing to read, as with a link that leads nowhere.</summary>
    /// <exception cref="IOException">
    /// There is a file, but it can't be read: another program holds it, the disk fails, or a program that synchronises the folder has
    /// listed it and not fetched it yet. Without the right to read it, it is an <see cref="UnauthorizedAccessException"/>.
    /// </exception>
    public static byte[]? Read(string path)
    {
        try
        {
            return File.Exists(path) ? Open(() => File.ReadAllBytes(path)) : null;
        }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
    }

    /// <returns>False if there is a file that can't be read. It may hold anything, so it must not be overwritten.</returns>
    public static bool TryRead(string path, out byte[]? bytes)
    {
        bytes = null;
        try
        {
            bytes = Read(path);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be read: {e.Message}");
            return false;
        }
    }

    /// <summary>Tries again for some seconds. If the file is still held then, the caller gets the exception.</summary>
    public static T Open<T>(Func<T> open)
    {
        for (var clock = Stopwatch.StartNew(); ; Thread.Sleep(pause))
            try
            {
                return open();
            }
            catch (Exception e) when (IsWorthWaiting(e) && clock.Elapsed < patience)
            { }
    }

    /// <summary>Renames a file, and replaces the one that had the name.</summary>
    public static void Move(string from, string to) =>
        Open(() =>
        {
            File.Move(from, to, overwrite: true);
            return true;
        });
}
