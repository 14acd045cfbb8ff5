namespace Streethaul.Splines;

/// <summary>A dictionary whose entries belong to scenes, so that all entries of a scene can be removed together.</summary>
sealed class SceneTable<T>
    where T : class
{
    readonly Dictionary<string, (T Value, string Scene)> entries = [];

    public int Count => entries.Count;
    public bool Contains(string key) => entries.ContainsKey(key);
    public T? Find(string key) => entries.GetValueOrDefault(key).Value;
    public void Set(string key, T value, string scene) => entries[key] = (value, scene);

    public void Clear(string scene, Action<T> end)
    {
        foreach (var (key, entry) in entries)
        {
            if (entry.Scene != scene)
                continue;
            end(entry.Value);
            entries.Remove(key);
        }
    }
}
