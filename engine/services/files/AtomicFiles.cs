namespace Streethaul.Engine;

/// <summary>Replaces files so that each always holds either its old or its new content, even if the machine stops in between.</summary>
public static class AtomicFiles
{
    static string NewFileOf(string path) => TargetOf(path) + ".new";

    /// <summary>
    /// A complete new file that only has to replace the old one. If that fails, it stays beside the old one until a newer file has been
    /// written completely.
    /// </summary>
    static string ReadyFileOf(string path) => TargetOf(path) + ".ready";

    /// <summary>Writes all new files beside the old ones before it replaces the first. So if the disk is full, no file changes.</summary>
    public static void Write(params (string Path, byte[] Bytes)[] files)
    {
        try
        {
            foreach (var (path, bytes) in files)
                WriteThrough(NewFileOf(path), bytes);
        }
        catch
        {
            foreach (var (path, _) in files)
                if (File.Exists(NewFileOf(path)))
                    File.Delete(NewFileOf(path));
            throw;
        }
        foreach (var (path, _) in files)
        {
            HeldFiles.Move(NewFileOf(path), ReadyFileOf(path));
            Replace(path, ReadyFileOf(path));
        }
    }

    /// <summary>The files that a write leaves beside the old one if it is cut off, or if the old file can't be replaced.</summary>
    public static string[] LeftBeside(string path) => [NewFileOf(path), ReadyFileOf(path)];

    public static void Replace(string path, string newFile) => HeldFiles.Move(newFile, TargetOf(path));

    /// <summary>
    /// Follows a link, so that a file that the player keeps in another folder stays there. The link itself is replaced only if it leads to
    /// an empty file or a device, into a missing folder, or back to itself.
    /// </summary>
    static string TargetOf(string path)
    {
        var link = new FileInfo(path);
        if (link.LinkTarget is null)
            return path;
        try
        {
            return link.ResolveLinkTarget(returnFinalTarget: true) is FileInfo target && CanBeReplaced(target) ? target.FullName : path;
        }
        catch (IOException)
        {
            return path; // The link leads to itself.
        }
    }

    static bool CanBeReplaced(FileInfo file) => file.Exists ? file.Length > 0 : file.Directory is { Exists: true };

    static void WriteThrough(string path, byte[] bytes)
    {
        using var stream = new FileStream(path, FileMode.Create);
        stream.Write(bytes);
        stream.Flush(flushToDisk: true);
    }
}
