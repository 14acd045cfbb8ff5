using System.Security.Cryptography;

namespace Streethaul.Shell;

/// <summary>
/// A save file and its twin. The file's format has no room for a checksum. So the twin holds a checksum, followed by the same bytes as the
/// file. If the two differ and the twin's checksum is right, the file is damaged, and the twin replaces it.
/// </summary>
public sealed class SaveSlot(string path)
{
    const int HashSize = SHA256.HashSizeInBytes;

    string TwinPath => path + ".twin";

    /// <summary>Message for the player about the last load; null if there was no problem.</summary>
    public string? Notice { get; private set; }

    /// <summary>Given up if the next save would destroy a saved game that can't be read and couldn't be put aside.</summary>
    public FileState State { get; private set; }

    /// <summary>
    /// The twin is written first. If the machine stops between the two, the newer data has a checksum that proves it to be complete.
    /// </summary>
    public void Write(byte[] bytes) => AtomicFiles.Write((TwinPath, [.. SHA256.HashData(bytes), .. bytes]), (path, bytes));

    /// <summary>Returns null if there is no file, or if neither the file nor its twin can be read.</summary>
    public Player? Load()
    {
        var twin = ReadTwin();
        var isCutOff = twin is not null && FinishCutOffWrite(twin);
        if (!File.Exists(path))
            return LoadTwinAlone(twin);
        var stored = TryRead(path);
        if (twin is not null && !AreSame(stored, twin) && Parse(twin) is { } saved)
        {
            if (isCutOff || !WasSavedAtAnotherTime(stored, saved))
                return ReportAndKeepCopy(SaveNotices.Restored, saved);
            var aside = DamagedFiles.Keep(TwinPath, path);
            Log.Info($"[Save] The saved game was exchanged for another one. What it held before is kept in {aside ?? "no file"}.");
        }
        var (player, notice) = ReadUnverified(stored);
        if (notice is not null)
            ReportAndKeepCopy(notice, player);
        return player ?? (twin is null ? LoadDamagedTwin(SaveNotices.Restored) : null);
    }

    /// <summary>Reads the player from a file that can't be compared with its twin, and finds the message for the player.</summary>
    static (Player? Player, string? Notice) ReadUnverified(byte[]? bytes)
    {
        if (bytes is null || Parse(bytes) is not { } player)
            return (null, SaveNotices.Unreadable);
        // A file from another version has other names. Unknown ones are skipped, and would be missing in the next save.
        if (AreSame(GameSaveLoadOperations.Internal_SaveGame_ToBytes(player), bytes))
            return (player, null);
        return player.playerCoreData is { isInitialized: true } ? (player, SaveNotices.OtherVersion) : (null, SaveNotices.Unreadable);
    }

    /// <summary>
    /// Whether the file was saved at another time than the twin. Then it isn't damaged: the player has put
    /// back an older copy. If the time itself is damaged, it isn't in the form in which the game writes it.
    /// </summary>
    static bool WasSavedAtAnotherTime(byte[]? stored, Player saved) =>
        ReadUnverified(stored).Player?.playerCoreData?.lastSuspensionTime is { } time && time != saved.playerCoreData?.lastSuspensionTime
        && SaveTime.TryRead(time, out var moment) && SaveTime.Write(moment) == time;

    /// <summary>
    /// Loads the twin if the file is missing. Without this, the next save would replace the company by a new one.
    /// </summary>
    Player? LoadTwinAlone(byte[]? twin)
    {
        if (twin is null)
            return LoadDamagedTwin(SaveNotices.Missing);
        if (Parse(twin) is not { } saved)
            return ReportAndKeepCopy(SaveNotices.Unreadable, null, TwinPath);
        Notice = SaveNotices.Missing;
        Log.Warning($"[Save] {Notice}");
        return saved;
    }

    /// <summary>Loads the twin despite a wrong checksum, if there is no usable file. It may still contain the whole company.</summary>
    Player? LoadDamagedTwin(string notice)
    {
        if (!File.Exists(TwinPath))
            return null;
        var player = TryRead(TwinPath) is { Length: > HashSize } twin ? ReadUnverified(twin[HashSize..]).Player : null;
        return ReportAndKeepCopy(player is null ? SaveNotices.Unreadable : notice, player, TwinPath);
    }

    static bool AreSame(byte[]? some, byte[] others) => some is not null && some.AsSpan().SequenceEqual(others);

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

    byte[]? ReadTwin()
    {
        if (TryRead(TwinPath) is not { Length: > HashSize } twin)
            return null;
        var bytes = twin[HashSize..];
        return SHA256.HashData(bytes).AsSpan().SequenceEqual(twin.AsSpan(0, HashSize)) ? bytes : null;
    }

    static byte[]? TryRead(string file)
    {
        byte[]? bytes = null;
        if (File.Exists(file))
            Try($"read {file}", () => bytes = File.ReadAllBytes(file));
        return bytes;
    }

    static Player? Parse(byte[] bytes)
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

    Player? ReportAndKeepCopy(string notice, Player? usable) => ReportAndKeepCopy(notice, usable, path);

    Player? ReportAndKeepCopy(string notice, Player? usable, string file)
    {
        var copy = DamagedFiles.Keep(file, path, mayMove: usable is null);
        if (usable is not null)
            State = FileState.Ours;
        else if (copy is null)
            State = FileState.GivenUp;
        Notice = State == FileState.GivenUp ? SaveNotices.LeftAlone : notice;
        Log.Warning($"[Save] {Notice} ({copy ?? "no copy"})");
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
