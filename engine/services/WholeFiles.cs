namespace Streethaul.Engine;

/// <summary>Replaces files so that each always holds either its old or its new content, even if the machine stops in between.</summary>
public static class WholeFiles
{
    public static string Beside(string path) => path + ".new";

    /// <summary>Writes all new files beside the old ones before it replaces the first. So if the disk is full, no file changes.</summary>
    public static void Write(params (string Path, byte[] Bytes)[] files)
    {
        try
        {
            foreach (var (path, bytes) in files)
                WriteThrough(Beside(path), bytes);
        }
        catch
        {
            foreach (var (path, _) in files)
                if (File.Exists(Beside(path)))
                    File.Delete(Beside(path));
            throw;
        }
        foreach (var (path, _) in files)
            PutInPlace(path);
    }

    public static void PutInPlace(string path) => File.Move(Beside(path), path, overwrite: true);

    static void WriteThrough(string path, byte[] bytes)
    {
        using var stream = new FileStream(path, FileMode.Create);
        stream.Write(bytes);
        stream.Flush(flushToDisk: true);
    }
}
