using System.Security.Cryptography;

namespace Streethaul.Shell;

/// <summary>
/// One save file and its twin. The file's format has no room for a checksum, so the twin holds the same bytes behind theirs:
/// when the two differ, a sound twin tells that the file was damaged, and gives back what it held.
/// </summary>
public sealed class SaveSlot(string path)
{
    const int HashSize = SHA256.HashSizeInBytes;

    string TwinPath => path + ".twin";

    /// <summary>What the player should read about the last load; none when all went well.</summary>
    public string? Notice { get; private set; }

    /// <summary>The twin goes first: when the machine stops between the two, the newer state is the one that can prove itself.</summary>
    public void Write(byte[] bytes) => AtomicFiles.Write((TwinPath, [.. SHA256.HashData(bytes), .. bytes]), (path, bytes));

    /// <summary>None without a file, and when neither the file nor its twin holds a player.</summary>
    public Player? Load()
    {
        var twin = ReadTwin();
        var isCutOff = twin is not null && FinishCutOffWrite(twin);
        if (!File.Exists(path))
            return LoadTwinAlone(twin);
        var stored = TryRead(path);
        if (twin is not null && !AreSame(stored, twin) && Parse(twin) is { } saved)
        {
            if (isCutOff || !IsFromAnotherTime(stored, saved))
                return SetAside(SaveNotices.Restored, saved);
            var aside = PutAside(TwinPath, mayMove: true);
            Log.Info($"[Save] The saved game was exchanged for another one. What it held before is kept in {aside}.");
        }
        var (player, notice) = Judge(stored);
        if (notice is not null)
            SetAside(notice, player);
        return player ?? (twin is null ? LoadDamagedTwin(SaveNotices.Restored) : null);
    }

    /// <summary>The player in a file that has nothing to be compared with, and what is to be said about him.</summary>
    static (Player? Player, string? Notice) Judge(byte[]? bytes)
    {
        if (bytes is null || Parse(bytes) is not { } player)
            return (null, SaveNotices.Unreadable);
        // Another version has other names in its file. Those we don't know are skipped, and would be gone with the next save.
        if (AreSame(GameSaveLoadOperations.Internal_SaveGame_ToBytes(player), bytes))
            return (player, null);
        return player.playerCoreData is { isInitialized: true } ? (player, SaveNotices.OtherVersion) : (null, SaveNotices.Unreadable);
    }

    /// <summary>
    /// Such a file isn't damaged: the player has put back one that he had kept. Damage to the time itself leaves none that we would write.
    /// </summary>
    static bool IsFromAnotherTime(byte[]? stored, Player saved) =>
        Judge(stored).Player?.playerCoreData?.lastSuspensionTime is { } time && time != saved.playerCoreData?.lastSuspensionTime
        && SaveTime.TryRead(time, out var moment) && SaveTime.Write(moment) == time;

    /// <summary>
    /// Somebody has removed the file, or a disk has lost it. Without the twin, the next save would overwrite the company for good.
    /// </summary>
    Player? LoadTwinAlone(byte[]? twin)
    {
        if (twin is null)
            return LoadDamagedTwin(SaveNotices.Missing);
        if (Parse(twin) is not { } saved)
            return SetAside(SaveNotices.Unreadable, null, TwinPath);
        Notice = SaveNotices.Missing;
        Log.Warning($"[Save] {Notice}");
        return saved;
    }

    /// <summary>Where the file is of no use, a twin with a wrong checksum may still hold the whole company.</summary>
    Player? LoadDamagedTwin(string notice)
    {
        if (!File.Exists(TwinPath))
            return null;
        var player = TryRead(TwinPath) is { Length: > HashSize } twin ? Judge(twin[HashSize..]).Player : null;
        return SetAside(player is null ? SaveNotices.Unreadable : notice, player, TwinPath);
    }

    static bool AreSame(byte[]? some, byte[] others) => some is not null && some.AsSpan().SequenceEqual(others);

    /// <summary>
    /// The twin is in place and the file still lies beside its own: nothing is damaged. Where the file can't be replaced, the twin holds
    /// what was saved last.
    /// </summary>
    /// <returns>Whether the last save was cut off.</returns>
    bool FinishCutOffWrite(byte[] twin)
    {
        if (!AreSame(TryRead(AtomicFiles.NewFileOf(path)), twin))
            return false;
        Try("finish the last save", () => AtomicFiles.ReplaceOld(path));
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

    Player? SetAside(string notice, Player? goesOn) => SetAside(notice, goesOn, path);

    Player? SetAside(string notice, Player? goesOn, string file)
    {
        Notice = notice;
        Log.Warning($"[Save] {notice} ({PutAside(file, mayMove: goesOn is null)})");
        return goesOn;
    }

    /// <summary>The next save would overwrite the file, and somebody may still want to look into it.</summary>
    string PutAside(string file, bool mayMove)
    {
        var aside = PlaceAside(file);
        // A file that may not be read can't be copied either, but it can be moved.
        if (!File.Exists(aside) && !Try("copy the file", () => File.Copy(file, aside)) && mayMove)
            Try("keep the file", () => File.Move(file, aside));
        return aside;
    }

    /// <summary>
    /// A file that was put aside earlier may be the only copy of another company, so it stays. The same bytes aren't kept twice.
    /// </summary>
    string PlaceAside(string file)
    {
        var bytes = TryRead(file);
        var place = path + ".bad";
        for (var number = 2; File.Exists(place) && !AreSame(bytes, TryRead(place)!); number++)
            place = $"{path}.bad{number}";
        return place;
    }

    static bool Try(string what, Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save] Can't {what}: {e.Message}");
            return false;
        }
    }
}
