namespace Streethaul.Engine;

/// <summary>Keeps a copy of a damaged file before the next save overwrites it, so that it can be examined or repaired later.</summary>
public static class DamagedFiles
{
    /// <param name="name">The path that the copy's name begins with.</param>
    /// <param name="ending">The copy's ending. A number follows it if there is another copy already.</param>
    /// <param name="mayMove">Whether the file may be moved if it can't be copied.</param>
    /// <returns>The path of the copy, or null if the file could neither be copied nor moved.</returns>
    public static string? Keep(string file, string name, string ending = ".bad", bool mayMove = true)
    {
        var copy = FindCopyName(file, name + ending);
        // A file that can't be read can't be copied either, but it can be moved. So can any file if the disk is full.
        var isKept = File.Exists(copy)
            || Try("copied", file, () => File.Copy(file, copy))
            || mayMove && Try("kept", file, () => File.Move(file, copy, overwrite: true));
        return isKept ? copy : null;
    }

    /// <summary>
    /// Finds a name for the copy. Earlier copies are never overwritten, as one may be the only copy of another company or of other roads.
    /// The same bytes aren't stored twice.
    /// </summary>
    static string FindCopyName(string file, string name)
    {
        var copy = name;
        for (var number = 2; File.Exists(copy) && !AreSame(file, copy); number++)
            copy = $"{name}{number}";
        return copy;
    }

    static bool AreSame(string file, string copy)
    {
        try
        {
            return File.ReadAllBytes(file).AsSpan().SequenceEqual(File.ReadAllBytes(copy));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static bool Try(string what, string file, Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save] {file} can't be {what}: {e.Message}");
            return false;
        }
    }
}
