namespace Streethaul.Shell;

/// <summary>
/// Prevents a second running game from using the same company, with a locked file. The operating system releases the lock
/// however the game ends. The file stays, but without the lock it has no effect.
/// </summary>
sealed class CompanyLock(FileStream file) : IDisposable
{
    const string FileName = "company.lock";

    /// <summary>Returns false if another running game uses the company in this folder.</summary>
    public static bool Take(Host host, string folder)
    {
        if (host.Service<CompanyLock>() is not null)
            return true;
        var path = Path.Combine(folder, FileName);
        try
        {
            Directory.CreateDirectory(folder);
            host.SetService(new CompanyLock(new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None)));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // If the file can't even be created, no other game holds it: the disk is full,
            // or the folder belongs to another user. The next save will report that.
            return e is UnauthorizedAccessException || !File.Exists(path);
        }
    }

    public void Dispose() => file.Dispose();
}
