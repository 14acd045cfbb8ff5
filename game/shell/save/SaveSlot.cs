using System.Security.Cryptography;
using static Streethaul.Shell.SavedBytes;

namespace Streethaul.Shell;

/// <summary>
/// A save file and its twin. The file's format has no room for a checksum. So the twin holds a checksum, followed by the same bytes as the
/// file. If the file is missing or can't be read, the twin is loaded. If the two differ and the twin's checksum is right, there are three
/// cases:
/// - A save was cut off between twin and file. The new file still lies beside the old one, and replaces it now.
/// - The file holds a sound company of another time, which somebody has put there. It is loaded, and a copy of the twin is kept.
/// - In all other cases the file is damaged. The twin is loaded, and a copy of the file is kept.
///
/// Another computer with the same synchronised folder may put its own company there at any time. These rules for saving keep both:
/// - A save replaces only what this game has itself read, written or kept as a copy.
/// - Whatever else is there is kept first: as ".other" if it is sound or can't be read, as ".bad" if it is damaged. If it can't be kept, it
///   isn't replaced.
/// - Only progress takes the file from the company of another computer. A save because the game lies behind other windows or ends writes
///   just the twin, and the next start tells the player of both companies. At the end, it also keeps a copy.
/// - If loading has decided for the twin, and couldn't keep a copy of the file, the next save does that and replaces it, whatever the
///   occasion.
/// </summary>
public sealed class SaveSlot(string path) : IStoredFile
{
    const string Sound = ".other", Damaged = ".bad";

    /// <summary>Checksums of what a save may replace.</summary>
    readonly HashSet<string> replaceable = [];

    /// <summary>
    /// Checksum of the company in the twin if the player goes on with the one in the file. Another computer may still bring it as the file,
    /// and then only progress replaces it.
    /// </summary>
    string? otherCompany;

    /// <summary>
    /// Whether the player goes on from the safe copy because the file is damaged or older, and no copy of it could be kept. The next save
    /// keeps one and replaces the file, whatever the occasion.
    /// </summary>
    bool isFileDue;

    /// <summary>A copy that was kept while the company was loaded. The player reads of it with the next save.</summary>
    string? untoldCopy;

    string TwinPath => path + ".twin";

    /// <summary>
    /// Holds the checksum of what the last save replaces. If that save is cut off, it tells whether the same file is still there.
    /// </summary>
    string LastPath => path + ".last";

    /// <inheritdoc/>
    public string? Notice { get; private set; }

    // ---- saving ----

    /// <summary>
    /// Replaces whatever is there. The twin is written first. If the machine stops between the two, the newer data has a checksum that
    /// proves it to be complete.
    /// </summary>
    public void Write(byte[] bytes) => Replace(Look(path), bytes);

    void Replace(FileNow last, byte[] bytes)
    {
        AtomicFiles.Write((LastPath, SHA256.HashData(last.Content ?? [])), (TwinPath, WithHash(bytes)), (path, bytes));
        replaceable.Clear();
        AllowReplacing(bytes);
        isFileDue = false;
    }

    /// <summary>Saves the company, and loses none that others have saved here.</summary>
    public void Save(byte[] bytes, SaveOccasion occasion, ICollection<string> copies)
    {
        if (untoldCopy is not null)
            copies.Add(untoldCopy);
        untoldCopy = null;
        var file = Look(path);
        var twin = Look(TwinPath);
        if (!MayReplace(twin) && !AreSame(twin.Content, file.Content))
            copies.Add(PutAside(TwinPath, twin));
        AllowReplacing(bytes);
        if (MayReplace(file) && (occasion == SaveOccasion.Progress || !IsOtherCompany(file)))
        {
            Replace(file, bytes);
            return;
        }
        // Whatever happens to the file, this company is safe.
        AtomicFiles.Write((TwinPath, WithHash(bytes)));
        if (occasion == SaveOccasion.Progress || isFileDue)
        {
            copies.Add(PutAside(path, file));
            Replace(file, bytes);
        }
        else if (occasion == SaveOccasion.End)
        {
            // The twin of the other computer may still arrive, and replace this one.
            copies.Add(KeptCopies.Write(WithHash(bytes), path, Sound));
        }
    }

    /// <param name="Bytes">Null if there is no file, or if it can't be read.</param>
    /// <param name="Content">The bytes without the checksum of a twin.</param>
    readonly record struct FileNow(bool IsReadable, byte[]? Bytes, byte[]? Content);

    static FileNow Look(string file)
    {
        var isReadable = HeldFiles.TryRead(file, out var bytes);
        return new(isReadable, bytes, Verify(bytes) ?? bytes);
    }

    void AllowReplacing(byte[]? content)
    {
        if (content is not null)
            replaceable.Add(HashOf(content));
    }

    bool MayReplace(FileNow file) => file.IsReadable && (file.Content is null || replaceable.Contains(HashOf(file.Content)));

    bool IsOtherCompany(FileNow file) => file.Content is not null && HashOf(file.Content) == otherCompany;

    static string HashOf(byte[] content) => Convert.ToHexString(SHA256.HashData(content));

    /// <summary>A file that can be read is copied and not moved, so that it stays if the disk is full.</summary>
    string PutAside(string name, FileNow file) => file.Bytes is null
        ? KeptCopies.Move(name, path, Sound)
        : KeptCopies.Write(file.Bytes, path, CheckUnverified(file.Content!).Usable is null ? Damaged : Sound);

    // ---- loading ----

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
        isFileDue = false;
        otherCompany = null;
        var file = Look(path);
        var lastTwin = Look(TwinPath);
        replaceable.Clear();
        AllowReplacing(file.Content);
        AllowReplacing(lastTwin.Content);
        var twin = Verify(lastTwin.Bytes);
        if (!file.IsReadable)
            return LoadTwinOfUnreadFile(twin);
        if (twin is not null && FinishCutOffSave(file, twin))
            return twin;
        if (file.Content is not { } stored) // The player may have put a copy of a twin in the file's place.
            return LoadTwinAlone(twin);
        if (twin is not null && !AreSame(stored, twin) && Parse(twin) is not null)
        {
            if (!WereSavedApart(stored, twin))
                return ReportAndKeepCopy(SaveNotices.Restored, twin);
            ReportExchange(stored, twin);
        }
        var (usable, notice) = CheckUnverified(stored);
        if (notice is not null)
            ReportAndKeepCopy(Notice is null ? notice : $"{Notice}\n{notice}", usable);
        return usable ?? (twin is null ? LoadDamagedTwin(SaveNotices.Restored) : null);
    }

    byte[]? LoadTwinOfUnreadFile(byte[]? twin)
    {
        if (twin is null || Parse(twin) is null)
            throw new IOException($"{path} can't be read, and has no safe copy.");
        return Report(SaveNotices.Held, twin);
    }

    /// <summary>
    /// Finishes a save that was cut off between twin and file: the new file exists under a temporary name, and nothing is damaged. If
    /// another computer has put its company there since then, a newer one stays, and a copy of an older one is kept.
    /// </summary>
    /// <returns>Whether the twin is the player's last company.</returns>
    bool FinishCutOffSave(FileNow file, byte[] twin)
    {
        bool IsTwin(string left) => HeldFiles.TryRead(left, out var bytes) && AreSame(bytes, twin);
        if (AreSame(file.Content, twin) || Array.Find(AtomicFiles.LeftBeside(path), IsTwin) is not { } newFile)
            return false;
        if (file.Content is { } stored && !IsLast(stored))
        {
            if (TimeOf(stored) > TimeOf(twin))
                return false;
            untoldCopy = KeptCopies.TryKeep(path, path, Sound);
            if (untoldCopy is null)
            {
                LeaveToNextSave(path);
                return true;
            }
        }
        TryReplaceBy(newFile);
        return true;
    }

    /// <summary>If it fails, the twin still has the newest data.</summary>
    void TryReplaceBy(string newFile)
    {
        try
        {
            AtomicFiles.Replace(path, newFile);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save] Can't finish the last save: {e.Message}");
        }
    }

    bool IsLast(byte[] content) => HeldFiles.TryRead(LastPath, out var last) && AreSame(last, SHA256.HashData(content));

    /// <summary>The player goes on with the file. The twin's company may be newer, so he reads where it is.</summary>
    void ReportExchange(byte[] stored, byte[] twin)
    {
        otherCompany = HashOf(twin);
        var copy = KeptCopies.TryKeep(TwinPath, path, Sound) ?? LeaveToNextSave(TwinPath);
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

    /// <summary>
    /// The player reads where the copy is, because the file may be sound: if two games have saved within one second, it looks damaged.
    /// </summary>
    byte[]? ReportAndKeepCopy(string notice, byte[]? usable, string file)
    {
        if (KeptCopies.TryKeep(file, path, Damaged, mayMove: usable is null) is { } copy)
            notice += $"\nThe file is kept as {Path.GetFileName(copy)}.";
        else if (usable is null)
            throw new IOException($"{file} is damaged and can't be put aside.");
        else
            LeaveToNextSave(file);
        // If the twin can't be read either, the player still has to know where the file is.
        return Report(usable is null ? Notice ?? notice : notice, usable);
    }

    /// <summary>Lets the next save keep a file that can't be copied now.</summary>
    string LeaveToNextSave(string file)
    {
        if (Look(file).Content is { } content)
            replaceable.Remove(HashOf(content));
        isFileDue |= file == path;
        return file;
    }

    byte[]? Report(string notice, byte[]? usable)
    {
        Notice = notice;
        Log.Warning($"[Save] {notice}");
        return usable;
    }
}
