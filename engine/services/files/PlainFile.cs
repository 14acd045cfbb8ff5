namespace Streethaul.Engine;

/// <summary>A file that is always replaced as a whole.</summary>
sealed class PlainFile(string path) : IStoredFile
{
    /// <summary>The content as this game has last read or written it. It is empty if there was no file.</summary>
    byte[] known = [];

    public byte[]? Read()
    {
        var stored = HeldFiles.Read(path);
        known = stored ?? [];
        return stored;
    }

    public void Save(byte[] bytes, SaveOccasion occasion, ICollection<string> copies)
    {
        try
        {
            Replace(bytes, copies);
        }
        catch (Exception e) when (occasion == SaveOccasion.End && e is IOException or UnauthorizedAccessException)
        {
            // There is no later attempt, so the last changes are kept beside a file that can't be replaced now.
            Log.Warning($"{path} can't be replaced: {e.Message}");
            copies.Add(KeptCopies.Write(bytes, path, ".other"));
        }
    }

    void Replace(byte[] bytes, ICollection<string> copies)
    {
        var isReadable = HeldFiles.TryRead(path, out var stored);
        // Nothing has changed here, so whatever others have saved since then is newer.
        if (bytes.AsSpan().SequenceEqual(known) && !(isReadable && stored is null))
            return;
        if (!isReadable)
            copies.Add(KeptCopies.Move(path, path, ".bad"));
        else if (stored is not null && !stored.AsSpan().SequenceEqual(known))
            copies.Add(KeptCopies.Write(stored, path, ".bad"));
        AtomicFiles.Write((path, bytes));
        known = bytes;
    }
}
