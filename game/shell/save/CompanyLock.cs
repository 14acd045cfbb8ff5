namespace Streethaul.Shell;

/// <summary>
/// Keeps a second game off the company that this one plays on. The system lets go of it
/// however the game ends: the empty file that stays behind locks nobody out.
/// </summary>
sealed class CompanyLock(FileStream file) : IDisposable
{
    const string FileName = "company.lock";

    /// <summary>False while another game plays on the company in this folder.</summary>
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
            // Where no file can be made, no game holds it: the disk is full, or the folder another user's. The next save will tell of that.
            return e is UnauthorizedAccessException || !File.Exists(path);
        }
    }

    public void Dispose() => file.Dispose();
}
