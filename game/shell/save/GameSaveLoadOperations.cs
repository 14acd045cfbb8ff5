using System.Threading;

namespace Streethaul.Shell;

/// <summary>Files that are delivered with the game. They are loaded by name, without the extension.</summary>
public interface IGameResources
{
    byte[]? Load(string path);
}

/// <summary>Saves and loads the player, which is one file, and jobs, each in a file of its own.</summary>
public sealed class GameSaveLoadOperations(Game game)
{
    const string SaveName = "truck-local.dat", LockName = "company.lock";

    string? notice;
    Task writing = Task.CompletedTask;

    /// <summary>The company's folder. It is empty if nothing of the company is written.</summary>
    public string SaveFolder => game.Host.Service<PersistentFolder>()?.CompanyPath ?? "";
    public Game Instance => game;

    /// <summary>Returns a message for the player if a save or load went wrong. Each message is returned once.</summary>
    public string? TakeNotice() => Interlocked.Exchange(ref notice, null);

    public void Initialize()
    {
        if (IsCompanyOurs(SaveNotices.InUse) && !game.Host.Service<PersistentFolder>()!.CanBeWritten())
            Warn(SaveNotices.NotKept);
    }

    /// <summary>Whether this game writes the company. If another one has it open, it is left to that one from now on.</summary>
    /// <param name="messageIfOpenElsewhere">What the player is then told.</param>
    bool IsCompanyOurs(string messageIfOpenElsewhere)
    {
        if (SaveFolder == "" || PlayerFiles.Of(game.Host).Reserve(Path.Combine(SaveFolder, LockName)))
            return SaveFolder != "";
        LeaveCompanyAlone();
        Warn(messageIfOpenElsewhere);
        return false;
    }

    /// <summary>Call it if the loaded company can't be played. Its file stays as it is, and a new one begins that isn't saved.</summary>
    public void LeaveCompanyAlone(Exception reason)
    {
        Log.Error($"[Save] The saved company can't be opened: {reason}");
        LeaveCompanyAlone();
        Warn(SaveNotices.LeftAlone);
    }

    /// <summary>From now on, nothing of the company is written.</summary>
    void LeaveCompanyAlone() => game.Host.SetService(game.Host.Service<PersistentFolder>()! with { KeepsCompany = false });

    void Warn(string message)
    {
        notice = message;
        Log.Warning($"[Save] {message}");
    }

    public string Game_GetSaveFolder()
    {
        if (SaveFolder != "")
            Directory.CreateDirectory(SaveFolder);
        return SaveFolder;
    }

    public static string[] Game_GetSaveNames() => [SaveName];

    public string[] Game_GetSavePaths()
    {
        var folder = Game_GetSaveFolder();
        return Array.ConvertAll(Game_GetSaveNames(), name => $"{folder}/{name}");
    }

    // ---- the player ----

    /// <summary>Returns the saved player, or a new one if there is none or it can't be read.</summary>
    public Player Game_LoadLocalPlayer()
    {
        if (SaveFolder == "")
            return new Player();
        WaitForDisk();
        var slot = new SaveSlot($"{SaveFolder}/{SaveName}");
        var player = slot.Load();
        notice = slot.Notice ?? notice;
        if (slot.State == FileState.GivenUp)
            LeaveCompanyAlone();
        return player ?? new Player();
    }

    public static Player LoadOrAllocatePlayer(string path) => new SaveSlot(path).Load() ?? new Player();

    public void SavePlayer(Player? player, bool ToCloud, bool Force) => SavePlayer_Internal(player, ToCloud, Force);

    public void SavePlayer_Internal(Player? player, bool ToCloud, bool Force)
    {
        if (!Force || player is null)
            return;
        NoteTime(player);
        Internal_SavePlayer(player, ToCloud: false);
    }

    /// <summary>Copies the player's data now, and writes it to the disk on a worker. Several saves are written in their order.</summary>
    public void SaveInBackground(Player player)
    {
        NoteTime(player);
        if (!IsCompanyOurs(SaveNotices.TakenOver) || Internal_SaveGame_ToBytes(player) is not { } bytes)
            return;
        var folder = SaveFolder;
        writing = writing.ContinueWith(_ => TryToWrite(folder, path => new SaveSlot(path).Write(bytes)), TaskScheduler.Default);
    }

    public void WaitForDisk() => writing.Wait();

    void NoteTime(Player player) => player.playerCoreData.lastSuspensionTime = SaveTime.Write(game.systemOperations.GetTime());

    /// <summary>Saves the player. If that fails, the last file stays as it is.</summary>
    public void Internal_SavePlayer(Player? player, bool ToCloud)
    {
        if (player is null || !IsCompanyOurs(SaveNotices.TakenOver))
            return;
        WaitForDisk();
        TryToWrite(SaveFolder, path => Internal_SavePlayer_ToDisk(player, path));
    }

    void TryToWrite(string folder, Action<string> write)
    {
        try
        {
            Directory.CreateDirectory(folder);
            write($"{folder}/{SaveName}");
        }
        catch (Exception e)
        {
            Log.Error($"[Save] Error writing the saved game: {e.Message}");
            notice = new PersistentFolder(folder).CanBeWritten() ? SaveNotices.NotSaved : SaveNotices.NotKept;
        }
    }

    public static byte[]? Internal_SavePlayer_ToDisk(Player? player, string? path)
    {
        var bytes = Internal_SaveGame_ToBytes(player);
        if (IsValid(path) && bytes.IsNotNullAndNotEmpty())
            new SaveSlot(path!).Write(bytes);
        return bytes;
    }

    public static byte[]? Internal_SaveGame_ToBytes(Player? player) => ToBytes(player, "[Save] Error saving game: ");

    static bool IsValid(string? path)
    {
        if (!path.IsNullOrEmpty())
            return true;
        Log.Error($"[Save] Invalid file path: {path}");
        return false;
    }

    static byte[]? ToBytes<T>(T? saved, string errorPrefix) where T : class
    {
        if (saved is null)
            return null;
        try
        {
            using var stream = new MemoryStream();
            using var writer = new BinaryWriter(stream);
            TinySerializer.ClearSerializedObjectPool();
            TinySerializer.Serialize(writer, saved);
            return stream.ToArray();
        }
        catch (Exception e)
        {
            Log.Error(errorPrefix + e);
            return null;
        }
    }

    // ---- jobs ----

    public static void SaveMissionToFile(Mission? mission, string? path)
    {
        var bytes = ToBytes(mission, "[Save] Error mission: ");
        if (IsValid(path) && bytes.IsNotNullAndNotEmpty())
            AtomicFiles.Write((path!, bytes));
    }

    public static bool LoadMissionFromFile(string path, out Mission? mission) =>
        TryRead(path, () => File.Exists(path) ? File.ReadAllBytes(path) : null, out mission);

    /// <summary>Loads a job that is delivered with the game.</summary>
    public bool LoadMissionFromResources(string resourcePath, out Mission? mission) =>
        TryRead(resourcePath, () => game.Host.Service<IGameResources>()?.Load(resourcePath), out mission);

    /// <summary>Reads a job. If it is damaged, a warning is logged and false is returned.</summary>
    static bool TryRead(string name, Func<byte[]?> load, out Mission? mission)
    {
        mission = null;
        try
        {
            if (load() is not { } bytes)
                return false;
            using var reader = new BinaryReader(new MemoryStream(bytes));
            var result = TinySerializer.Deserialize(reader, ref mission);
            if (!result.IsSuccessful)
                throw new InvalidDataException(result.Message);
        }
        catch (Exception e)
        {
            mission = null;
            Log.WarnOnce($"[Save] Can't read the job in {name}: {e.Message}");
        }
        return mission is not null;
    }
}
