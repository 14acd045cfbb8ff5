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
    string BadPath => path + ".bad";

    /// <summary>What the player should read about the last load; none when all went well.</summary>
    public string? Notice { get; private set; }

    /// <summary>The twin goes first: when the machine stops between the two, the newer state is the one that can prove itself.</summary>
    public void Write(byte[] bytes)
    {
        WholeFile.Write(TwinPath, [.. SHA256.HashData(bytes), .. bytes]);
        WholeFile.Write(path, bytes);
    }

    /// <summary>None without a file, and when neither the file nor its twin holds a player.</summary>
    public Player? Load()
    {
        if (!File.Exists(path)) return null;
        var (stored, twin) = (TryRead(path), ReadTwin());
        if (twin is not null && (stored is null || !stored.AsSpan().SequenceEqual(twin)) && Parse(twin) is { } saved)
        {
            SetAside("Your saved game was damaged. You go on from its safe copy.");
            return saved;
        }
        if (stored is not null && Parse(stored) is { } player) return player;
        SetAside("Your saved game could not be read, so a new career begins. The old file was kept.");
        return null;
    }

    byte[]? ReadTwin()
    {
        if (TryRead(TwinPath) is not { Length: > HashSize } twin) return null;
        var bytes = twin[HashSize..];
        return SHA256.HashData(bytes).AsSpan().SequenceEqual(twin.AsSpan(0, HashSize)) ? bytes : null;
    }

    static byte[]? TryRead(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllBytes(file) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save] Can't read {file}: {e.Message}");
            return null;
        }
    }

    static Player? Parse(byte[] bytes)
    {
        try
        {
            Player? player = null;
            using var reader = new BinaryReader(new MemoryStream(bytes));
            var result = TinySerializer.Deserialize(reader, ref player);
            if (!result.IsSuccessful) Log.Error($"[Save] {result.Message}");
            return player;
        }
        catch (Exception e)
        {
            Log.Error($"[Save] The saved game is damaged: {e.Message}");
            return null;
        }
    }

    /// <summary>The next save would overwrite the damaged file, and somebody may still want to look into it.</summary>
    void SetAside(string notice)
    {
        Notice = notice;
        Log.Warning($"[Save] {notice} ({BadPath})");
        try
        {
            File.Copy(path, BadPath, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save] Can't keep the damaged file: {e.Message}");
        }
    }
}

static class WholeFile
{
    /// <summary>At any moment the path holds the old bytes or the new ones, never a part: they are written beside it and moved over.</summary>
    public static void Write(string path, byte[] bytes)
    {
        var beside = path + ".new";
        try
        {
            using (var stream = new FileStream(beside, FileMode.Create))
            {
                stream.Write(bytes);
                stream.Flush(flushToDisk: true);
            }
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }
}
