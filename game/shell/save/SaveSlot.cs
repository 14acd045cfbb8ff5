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
    public void Write(byte[] bytes) => WholeFiles.Write((TwinPath, [.. SHA256.HashData(bytes), .. bytes]), (path, bytes));

    /// <summary>None without a file, and when neither the file nor its twin holds a player.</summary>
    public Player? Load()
    {
        var twin = ReadTwin();
        if (twin is not null)
            FinishCutOffWrite(twin);
        if (!File.Exists(path))
            return twin is null ? null : LoadTwinAlone(twin);
        var stored = TryRead(path);
        if (twin is not null && !AreSame(stored, twin) && Parse(twin) is { } saved)
            return SetAside(SaveNotices.Restored, saved);
        if (stored is null || Parse(stored) is not { } player)
            return SetAside(SaveNotices.Unreadable, null);
        // Another version has other names in its file. Those we don't know are skipped, and would be gone with the next save.
        if (AreSame(GameSaveLoadOperations.Internal_SaveGame_ToBytes(player), stored))
            return player;
        return player.playerCoreData is { isInitialized: true }
            ? SetAside(SaveNotices.OtherVersion, player)
            : SetAside(SaveNotices.Unreadable, null);
    }

    /// <summary>
    /// Somebody has removed the file, or a disk has lost it. Without the twin, the next save would overwrite the company for good.
    /// </summary>
    Player? LoadTwinAlone(byte[] twin)
    {
        if (Parse(twin) is not { } saved)
            return SetAside(SaveNotices.Unreadable, null, TwinPath);
        Notice = SaveNotices.Missing;
        Log.Warning($"[Save] {Notice}");
        return saved;
    }

    static bool AreSame(byte[]? some, byte[] others) => some is not null && some.AsSpan().SequenceEqual(others);

    /// <summary>The twin is in place and the file still lies beside its own: nothing is damaged.</summary>
    void FinishCutOffWrite(byte[] twin)
    {
        if (AreSame(TryRead(WholeFiles.Beside(path)), twin))
            Try("finish the last save", () => WholeFiles.PutInPlace(path));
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

    /// <summary>The next save would overwrite the file, and somebody may still want to look into it.</summary>
    Player? SetAside(string notice, Player? goesOn) => SetAside(notice, goesOn, path);

    Player? SetAside(string notice, Player? goesOn, string file)
    {
        Notice = notice;
        var aside = PlaceAside(file);
        Log.Warning($"[Save] {notice} ({aside})");
        if (File.Exists(aside))
            return goesOn;
        // A file that may not be read can't be copied either, but it can be moved.
        if (!Try("copy the file", () => File.Copy(file, aside)) && goesOn is null)
            Try("keep the file", () => File.Move(file, aside));
        return goesOn;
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
