namespace Streethaul.Engine;

/// <summary>Replaces files so that each always holds either its old or its new content, even if the machine stops in between.</summary>
public static class AtomicFiles
{
    public static string NewFileOf(string path) => path + ".new";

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
            ReplaceOld(path);
    }

    public static void ReplaceOld(string path) => File.Move(NewFileOf(path), path, overwrite: true);

    static void WriteThrough(string path, byte[] bytes)
    {
        using var stream = new FileStream(path, FileMode.Create);
        stream.Write(bytes);
        stream.Flush(flushToDisk: true);
    }
}
