using System.Security.Cryptography;

namespace Streethaul.Shell;

/// <summary>
/// A save file and its twin. The file's format has no room for a checksum. So the twin holds a checksum, followed by the same bytes as the
/// file. If the two differ and the twin's checksum is right, the file is damaged, and the twin replaces it.
/// </summary>
public sealed class SaveSlot(string path) : IStoredFile
{
    const int HashSize = SHA256.HashSizeInBytes;

    /// <summary>Whether another program held the file when it was to be loaded.</summary>
    bool isUnread;

    /// <summary>The contents of the file and its twin as this game has last seen them.</summary>
    byte[]? known, knownTwin;

    /// <summary>What was to be written last. If that failed halfway, only the twin has it.</summary>
    byte[]? attempted;

    string TwinPath => path + ".twin";

    /// <summary>Message for the player about the last load; null if there was no problem. Each line is a sentence of its own.</summary>
    public string? Notice { get; private set; }

    /// <summary>
    /// The twin is written first. If the machine stops between the two, the newer data has a checksum that proves it to be complete.
    /// </summary>
    public void Write(byte[] bytes)
    {
        AtomicFiles.Write(TwinOf(bytes), (path, bytes));
        known = bytes;
    }

    (string Path, byte[] Bytes) TwinOf(byte[] bytes) => (TwinPath, [.. SHA256.HashData(bytes), .. bytes]);

    /// <summary>
    /// If the game is ending, the company of another game or computer stays where it is, and only the twin is written. The next start then
    /// finds two companies, and tells the player of both.
    /// </summary>
    public IReadOnlyList<string> Write(byte[] bytes, bool isLast)
    {
        List<string> copies = [];
        var stored = ReadOrPutAside(isLast);
        var twin = ReadTwin();
        if (twin is not null && !AreSame(twin, knownTwin) && !AreSame(twin, attempted) && !AreSame(twin, stored))
            copies.Add(KeepCopy(TwinPath, ".bad"));
        knownTwin = twin;
        attempted = bytes;
        var isOther = stored is not null && !AreSame(stored, known);
        if (isOther && isLast && !isUnread)
        {
            AtomicFiles.Write(TwinOf(bytes));
            return copies;
        }
        if (isOther)
            copies.Add(KeepCopy(path, isUnread ? ".other" : ".bad"));
        Write(bytes);
        isUnread = false;
        return copies;
    }

    /// <summary>Returns null if there is no file, or none any more: one that another program still holds may at least be moved.</summary>
    byte[]? ReadOrPutAside(bool isLast)
    {
        try
        {
            return HeldFiles.ReadBeforeWriting(path);
        }
        catch (IOException)
        {
            if (DamagedFiles.Keep(path, path, ".other") is null && !isLast)
                throw;
            return null;
        }
    }

    string KeepCopy(string file, string ending) =>
        DamagedFiles.Keep(file, path, ending) ?? throw new IOException($"{file} was changed by others, and can't be copied.");

    public byte[]? Read() => LoadBytes();

    public Player? Load() => LoadBytes() is { } bytes ? Parse(bytes) : null;

    /// <summary>Returns null if there is no file, or if neither the file nor its twin can be read. They were then put aside.</summary>
    /// <exception cref="IOException">
    /// Another program holds the files, or damaged ones can't be put aside. The next save would destroy them. Without the right to read
    /// them, it is an <see cref="UnauthorizedAccessException"/>.
    /// </exception>
    public byte[]? LoadBytes()
    {
        Notice = null;
        known = null;
        var twin = knownTwin = ReadTwin();
        var isCutOff = twin is not null && FinishCutOffWrite(twin);
        if (!File.Exists(path))
            return LoadTwinAlone(twin);
        if ((twin is null ? HeldFiles.Read(path) : TryRead(path)) is not { } stored)
            return LoadTwinOfHeldFile(twin!);
        known = stored;
        stored = Verify(stored) ?? stored; // The player may have put a copy of a twin in the file's place.
        if (twin is not null && !AreSame(stored, twin) && Parse(twin) is not null)
        {
            if (isCutOff || !WasSavedAtAnotherTime(stored, twin))
                return ReportAndKeepCopy(SaveNotices.Restored, twin);
            ReportExchange(stored, twin);
        }
        var (usable, notice) = CheckUnverified(stored);
        if (notice is not null)
            ReportAndKeepCopy(Notice is null ? notice : $"{Notice}\n{notice}", usable);
        return usable ?? (twin is null ? LoadDamagedTwin(SaveNotices.Restored) : null);
    }

    byte[]? LoadTwinOfHeldFile(byte[] twin)
    {
        if (Parse(twin) is null)
            throw new IOException($"Another program holds {path}.");
        isUnread = true;
        known = twin;
        return Report(SaveNotices.Held, twin);
    }

    /// <summary>Checks a file that can't be compared with its twin, and finds the message for the player.</summary>
    static (byte[]? Usable, string? Notice) CheckUnverified(byte[] bytes)
    {
        if (Parse(bytes) is not { } player)
            return (null, SaveNotices.Unreadable);
        // A file from another version has other names. Unknown ones are skipped, and would be missing in the next save.
        if (AreSame(GameSaveLoadOperations.Internal_SaveGame_ToBytes(player), bytes))
            return (bytes, null);
        return player.playerCoreData is { isInitialized: true } ? (bytes, SaveNotices.OtherVersion) : (null, SaveNotices.Unreadable);
    }

    /// <summary>
    /// Whether the file was saved at another time than the twin. Then it isn't damaged: the player, or a program that synchronises the
    /// folder, has put back another copy.
    /// </summary>
    static bool WasSavedAtAnotherTime(byte[] stored, byte[] twin) =>
        CheckUnverified(stored).Usable is not null && TimeOf(stored) is { } time && time != TimeOf(twin);

    /// <summary>Returns null if the time is damaged. It then isn't in the form in which the game writes it.</summary>
    static DateTime? TimeOf(byte[] bytes) =>
        Parse(bytes)?.playerCoreData?.lastSuspensionTime is { } text && SaveTime.TryRead(text, out var time) && SaveTime.Write(time) == text
            ? time
            : null;

    /// <summary>The player goes on with the file. The twin's company may be newer, so he reads where it is.</summary>
    void ReportExchange(byte[] stored, byte[] twin)
    {
        var copy = DamagedFiles.Keep(TwinPath, path, ".other") ?? TwinPath;
        Report($"Your saved game was exchanged for that of {SaveTime.Describe(TimeOf(stored))}.\n"
            + $"The one of {SaveTime.Describe(TimeOf(twin))} is kept as {Path.GetFileName(copy)}.", stored);
    }

    /// <summary>
    /// Loads the twin if the file is missing. Without this, the next save would replace the company by a new one.
    /// </summary>
    byte[]? LoadTwinAlone(byte[]? twin)
    {
        if (twin is null)
            return LoadDamagedTwin(SaveNotices.Missing);
        return Parse(twin) is null ? ReportAndKeepCopy(SaveNotices.Unreadable, null, TwinPath) : Report(SaveNotices.Missing, twin);
    }

    /// <summary>Loads the twin despite a wrong checksum, if there is no usable file. It may still contain the whole company.</summary>
    byte[]? LoadDamagedTwin(string notice)
    {
        if (!File.Exists(TwinPath))
            return null;
        var usable = HeldFiles.Read(TwinPath) is { Length: > HashSize } twin ? CheckUnverified(twin[HashSize..]).Usable : null;
        return ReportAndKeepCopy(usable is null ? SaveNotices.Unreadable : notice, usable, TwinPath);
    }

    static bool AreSame(byte[]? some, byte[]? others) =>
        some is not null && others is not null && some.AsSpan().SequenceEqual(others);

    /// <summary>
    /// Finishes a save that was cut off between twin and file: the new file exists under a temporary name, and nothing is damaged.
    /// If the file can't be replaced, the twin still has the newest data.
    /// </summary>
    /// <returns>Whether the last save was cut off.</returns>
    bool FinishCutOffWrite(byte[] twin)
    {
        if (Array.Find(AtomicFiles.LeftBeside(path), file => AreSame(TryRead(file), twin)) is not { } newest)
            return false;
        Try("finish the last save", () => AtomicFiles.Replace(path, newest));
        return true;
    }

    byte[]? ReadTwin() => Verify(TryRead(TwinPath));

    /// <summary>Returns the bytes behind a checksum, or null if it is wrong.</summary>
    static byte[]? Verify(byte[]? twin) =>
        twin is { Length: > HashSize } && SHA256.HashData(twin.AsSpan(HashSize)).AsSpan().SequenceEqual(twin.AsSpan(0, HashSize))
            ? twin[HashSize..]
            : null;

    static byte[]? TryRead(string file)
    {
        byte[]? bytes = null;
        if (File.Exists(file))
            Try($"read {file}", () => bytes = HeldFiles.Read(file));
        return bytes;
    }

    public static Player? Parse(byte[] bytes)
    {
        try
        {
            Player? player = null;
            using var reader = new BinaryReader(new MemoryStream(bytes));
            var result = TinySerializer.Deserialize(reader, ref player);
            if (!result.IsSuccessful)
                Log.Error($"[Save] {result.Message}");
            return player;
        }
        catch (Exception e)
        {
            Log.Error($"[Save] The saved game is damaged: {e.Message}");
            return null;
        }
    }

    byte[]? ReportAndKeepCopy(string notice, byte[]? usable) => ReportAndKeepCopy(notice, usable, path);

    byte[]? ReportAndKeepCopy(string notice, byte[]? usable, string file)
    {
        if (DamagedFiles.Keep(file, path, mayMove: usable is null) is null && usable is null)
            throw new IOException($"{file} is damaged and can't be put aside.");
        return Report(notice, usable);
    }

    byte[]? Report(string notice, byte[]? usable)
    {
        Notice = notice;
        Log.Warning($"[Save] {notice}");
        return usable;
    }

    static void Try(string what, Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save] Can't {what}: {e.Message}");
        }
    }
}
