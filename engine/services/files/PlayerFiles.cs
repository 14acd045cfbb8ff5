namespace Streethaul.Engine;

/// <summary>
/// The player's files that a running game uses. When the game ends, changes that aren't saved yet are written, and only then can another
/// running game use the reserved files.
/// </summary>
public sealed class PlayerFiles : IDisposable
{
    readonly List<PlayerFile> files = [];
    Task writing = Task.CompletedTask;
    readonly Dictionary<string, FileStream?> locks = [];
    readonly HashSet<string> everReserved = [];

    public static PlayerFiles Of(Host host) => host.ServiceOrNew<PlayerFiles>();

    internal void Add(PlayerFile file)
    {
        // A scene that is loaded again opens its files again.
        if (files.Find(f => f.Name == file.Name) is { } earlier)
        {
            file.Replace(earlier);
            files.Remove(earlier);
        }
        files.Add(file);
    }

    /// <summary>Makes the end of the game wait for a file that a worker is writing.</summary>
    public void FinishAtEnd(Task written) => writing = Task.WhenAll(writing, written);

    /// <summary>
    /// Locks a file, so that no second running game uses the data that the lock protects. The operating system releases the lock however
    /// the game ends. The lock file stays, but has no effect by itself.
    /// </summary>
    /// <param name="isPatient">Whether to wait for some seconds if another program holds the lock file.</param>
    /// <returns>
    /// False if another running game holds the lock. True also if the lock file can't be opened at all, for example on a disk that can only
    /// be read.
    /// </returns>
    public bool Reserve(string lockFile, bool isPatient)
    {
        if (IsReserved(lockFile))
            return true;
        FileStream? Lock() => OpenWithOwnTime(lockFile) ?? Open(lockFile, FileMode.Open, FileAccess.Read);
        try
        {
            locks[lockFile] = isPatient ? HeldFiles.Open(Lock) : Lock();
            everReserved.Add(lockFile);
            return true;
        }
        catch (IOException e) when (HeldFiles.IsHeld(e))
        {
            return false;
        }
    }

    /// <summary>
    /// Whether this game still holds a lock. If somebody deletes or replaces the lock file while the game runs, a second game can lock the
    /// new one, so ask again before each writing.
    /// </summary>
    public bool IsReserved(string lockFile)
    {
        if (!locks.TryGetValue(lockFile, out var held))
            return false;
        if (held is null || IsStillAt(lockFile, held))
            return true;
        held.Dispose();
        locks.Remove(lockFile);
        return false;
    }

    /// <summary>Whether this game holds a lock, or has held it before somebody replaced the lock file.</summary>
    public bool WasReserved(string lockFile) => everReserved.Contains(lockFile);

    /// <summary>Gives the file a time that no other one has, by which <see cref="IsStillAt"/> knows it.</summary>
    static FileStream? OpenWithOwnTime(string lockFile)
    {
        var file = Open(lockFile, FileMode.OpenOrCreate, FileAccess.Write);
        try
        {
            if (file is not null)
                File.SetLastWriteTimeUtc(file.SafeFileHandle, DateTime.UtcNow);
        }
        catch (UnauthorizedAccessException)
        {
            // The file belongs to another user. It keeps the time that it has, and a newer file will have another one.
        }
        return file;
    }

    /// <summary>Whether the name still leads to the open file, and not to a newer one or to nothing.</summary>
    static bool IsStillAt(string name, FileStream file) =>
        File.GetLastWriteTimeUtc(file.SafeFileHandle) == File.GetLastWriteTimeUtc(name);

    /// <summary>Returns null if the file can't be opened, for example on a disk that can only be read.</summary>
    static FileStream? Open(string file, FileMode mode, FileAccess access)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            return new FileStream(file, mode, access, FileShare.None);
        }
        catch (Exception e) when (e is UnauthorizedAccessException || e is IOException io && !HeldFiles.IsHeld(io))
        {
            return null;
        }
    }

    public void Dispose()
    {
        // Writing may open the player's choices, to keep a message there.
        foreach (var file in files.ToArray())
            file.Finish();
        writing.Wait();
        foreach (var taken in locks.Values)
            taken?.Dispose();
    }
}
