namespace Streethaul.App;

/// <summary>Writes files that the player named on the command line.</summary>
static class OutputFile
{
    /// <summary>Throws at once if the file can't be written. Otherwise the player would learn it only after minutes.</summary>
    public static void Check(string path) => Write(path, () =>
    {
        if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder)
            Directory.CreateDirectory(folder);
        File.Open(path, FileMode.OpenOrCreate, FileAccess.Write).Dispose();
    });

    public static void Write(string path, Action write)
    {
        try
        {
            write();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw new WrongOption($"'{path}' can't be written: {e.Message}", e);
        }
    }
}
