namespace Streethaul.Engine;

/// <summary>
/// Keeps what the next save would destroy under a name beside the file: a damaged file, which can be examined or repaired later, or what
/// another game or computer has saved.
/// </summary>
public static class KeptCopies
{
    /// <summary>Copies a file, or moves it if it can't be copied: without the right to read it, or if the disk is full.</summary>
    /// <param name="name">The path that the copy's name begins with.</param>
    /// <param name="ending">The copy's ending. A number follows it if there is another copy already.</param>
    /// <param name="mayMove">Whether the file may be moved.</param>
    /// <returns>The path of the copy, or null if the file could neither be copied nor moved.</returns>
    public static string? TryKeep(string file, string name, string ending = ".bad", bool mayMove = true) =>
        Try("copied", file, () => Write(File.ReadAllBytes(file), name, ending))
        ?? (mayMove ? Try("kept", file, () => Move(file, name, ending)) : null);

    /// <summary>Writes a copy, unless there is one with the same bytes. If that fails, nothing of it stays.</summary>
    /// <returns>The path of the copy.</returns>
    public static string Write(byte[] bytes, string name, string ending)
    {
        var copy = FindName(name + ending, bytes);
        if (!File.Exists(copy))
            AtomicFiles.Write((copy, bytes));
        return copy;
    }

    /// <summary>Moves a file that can't be read. The folder's rights decide about that, and not those of the file.</summary>
    /// <returns>The file's new path.</returns>
    public static string Move(string file, string name, string ending)
    {
        var copy = FindName(name + ending, bytes: null);
        File.Move(file, copy);
        return copy;
    }

    /// <summary>Earlier copies are never overwritten, as one may be the only copy of another company or of other roads.</summary>
    static string FindName(string name, byte[]? bytes)
    {
        var copy = name;
        for (var number = 2; File.Exists(copy) && !Holds(copy, bytes); number++)
            copy = $"{name}{number}";
        return copy;
    }

    static bool Holds(string copy, byte[]? bytes)
    {
        try
        {
            return bytes is not null && File.ReadAllBytes(copy).AsSpan().SequenceEqual(bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static string? Try(string what, string file, Func<string> keep)
    {
        try
        {
            return keep();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save] {file} can't be {what}: {e.Message}");
            return null;
        }
    }
}
