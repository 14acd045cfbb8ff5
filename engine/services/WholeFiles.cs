namespace Streethaul.Engine;

/// <summary>Writes files so that each holds its old bytes or its new ones at any moment, never a part.</summary>
public static class WholeFiles
{
    public static string Beside(string path) => path + ".new";

    /// <summary>All are written beside their places before the first is moved over: a full disk changes none of them.</summary>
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
