namespace Streethaul.Tests.Shell;

/// <summary>
/// Two folders and a program that synchronises them, but not always all files. If a file has changed in both folders, the newer one wins.
/// A link stands for a file that the program has listed but not fetched yet, so that nobody can read it.
/// </summary>
sealed class SyncedFolders(string root, Random random)
{
    const string Unreadable = "/proc/self/mem", Full = "/dev/full";

    readonly Dictionary<string, string> synced = [];
    readonly Dictionary<string, byte[]> unfetched = [];
    int links;

    public readonly string[] Paths = [Directory.CreateDirectory(root + "/a").FullName, Directory.CreateDirectory(root + "/b").FullName];

    /// <summary>Called before the file at this path is replaced although it has changed there.</summary>
    public Action<string>? Conflict { get; set; }

    public void Synchronise()
    {
        foreach (var name in Paths.SelectMany(Names).Distinct().Order().ToArray())
            if (random.Next(3) > 0)
                Synchronise(name);
    }

    static IEnumerable<string> Names(string folder) => new DirectoryInfo(folder).GetFiles()
        .Where(static file => file.LinkTarget is null && file.Extension is not (".new" or ".ready" or ".lock"))
        .Select(static file => file.Name);

    void Synchronise(string name)
    {
        var files = Array.ConvertAll(Paths, folder => new FileInfo(Path.Combine(folder, name)));
        if (files.Any(static file => file.LinkTarget is not null))
            return;
        var texts = Array.ConvertAll(files, static file => file.Exists ? Convert.ToHexString(File.ReadAllBytes(file.FullName)) : null);
        var last = synced.GetValueOrDefault(name);
        var changed = Array.FindAll([0, 1], i => texts[i] is not null && texts[i] != last);
        var from = changed.Length > 0 ? changed.MaxBy(i => files[i].LastWriteTimeUtc) : texts[0] is null ? 1 : 0;
        if (changed.Length == 2 && texts[0] != texts[1])
            Conflict?.Invoke(files[1 - from].FullName);
        if (texts[0] != texts[1])
            File.Copy(files[from].FullName, files[1 - from].FullName, overwrite: true);
        synced[name] = texts[from]!;
    }

    public void Unfetch(string path)
    {
        if (!File.Exists(path) || new FileInfo(path).LinkTarget is not null)
            return;
        var link = $"{root}/{++links}";
        File.CreateSymbolicLink(link, Unreadable);
        unfetched[link] = File.ReadAllBytes(path);
        File.Delete(path);
        File.CreateSymbolicLink(path, link);
    }

    /// <summary>Lets the next write of each file find no room.</summary>
    public static void Fill(string folder, params string[] files)
    {
        foreach (var file in files)
            if (!File.Exists($"{folder}/{file}.new"))
                File.CreateSymbolicLink($"{folder}/{file}.new", Full);
    }

    public static bool IsFull(string folder) => new DirectoryInfo(folder).GetFiles().Any(static file => file.LinkTarget == Full);

    /// <summary>Fetches what was only listed, whatever its name is by now, and makes room on the disk.</summary>
    public void Recover()
    {
        foreach (var file in Paths.SelectMany(static folder => new DirectoryInfo(folder).GetFiles()))
            if (file.LinkTarget is { } link)
            {
                file.Delete();
                if (unfetched.TryGetValue(link, out var bytes))
                    File.WriteAllBytes(file.FullName, bytes);
            }
    }

    /// <summary>All files with their content, also if it isn't fetched.</summary>
    public IEnumerable<(string Name, byte[] Bytes)> Files() =>
        from file in Paths.SelectMany(static folder => new DirectoryInfo(folder).GetFiles())
        where file.Extension != ".lock"
        let isFetched = file.LinkTarget is null
        where isFetched || unfetched.ContainsKey(file.LinkTarget!)
        select (file.Name, isFetched ? File.ReadAllBytes(file.FullName) : unfetched[file.LinkTarget!]);
}
