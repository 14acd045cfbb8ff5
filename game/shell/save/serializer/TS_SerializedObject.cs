using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Shell;

/// <summary>Named values, in the order in which the names were first added.</summary>
public class TS_SerializedObject(int capacity = 0) : IEnumerable<KeyValuePair<string, TS_SerializedValue>>
{
    readonly OrderedDictionary<string, TS_SerializedValue> entries = new(capacity, StringComparer.Ordinal);

    public int Count => entries.Count;

    public TS_SerializedValue this[string key]
    {
        get => entries[key];
        set => entries[key] = value;
    }

    public void Add(string key, TS_SerializedValue value) => entries.Add(key, value);
    public bool ContainsKey(string key) => entries.ContainsKey(key);
    public bool TryGetValue(string key, [MaybeNullWhen(false)] out TS_SerializedValue value) => entries.TryGetValue(key, out value);
    public bool Remove(string key) => entries.Remove(key);
    public void Clear() => entries.Clear();

    public TS_SerializedValue ValueOrDefault(string key, TS_SerializedValue defaultValue) =>
        entries.TryGetValue(key, out var value) ? value : defaultValue;

    public Dictionary<string, TS_SerializedValue> AsDictionary() => new(entries);

    public IEnumerator<KeyValuePair<string, TS_SerializedValue>> GetEnumerator() => entries.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>An object that is reused: each save empties it first, and then fills it again.</summary>
public sealed class TS_SerializedObjectRecycled : TS_SerializedObject
{
    public bool IsInUse;
}

/// <summary>
/// Keeps the objects of earlier saves for reuse. Values that contain such objects are valid until the next <see cref="Clear"/>.
/// </summary>
sealed class SerializedObjectPool
{
    readonly List<TS_SerializedObjectRecycled> maps = [];
    int next;

    public void Clear()
    {
        next = 0;
        foreach (var map in maps)
        {
            map.IsInUse = false;
            map.Clear();
        }
    }

    public TS_SerializedObjectRecycled Take()
    {
        if (next == maps.Count)
            maps.Add(new TS_SerializedObjectRecycled());
        var map = maps[next++];
        map.IsInUse = true;
        map.Clear();
        return map;
    }
}
