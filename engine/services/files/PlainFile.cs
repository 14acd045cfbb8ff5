namespace Streethaul.Engine;

/// <summary>A file that is always replaced as a whole.</summary>
sealed class PlainFile(string path) : IStoredFile
{
    /// <summary>The content as this game has last read or written it. It is empty if there was no file.</summary>
    byte[] known = [];

    public byte[]? Read()
    {
        var stored = File.Exists(path) ? HeldFiles.Read(path) : null;
        known = stored ?? [];
        return stored;
    }

    public IReadOnlyList<string> Write(byte[] bytes, bool isLast)
    {
        List<string> copies = [];
        if (IsChangedByOthers(isLast))
            copies.Add(DamagedFiles.Keep(path, path) ?? throw new IOException($"{path} was changed by others, and can't be copied."));
        AtomicFiles.Write((path, bytes));
        known = bytes;
        return copies;
    }

    bool IsChangedByOthers(bool isLast)
    {
        try
        {
            return HeldFiles.ReadBeforeWriting(path) is { } stored && !stored.AsSpan().SequenceEqual(known);
        }
        catch (IOException) when (isLast)
        {
            // Most likely a program only scans what this game has written. There is no later attempt, so the last changes count more.
            return false;
        }
    }
}
