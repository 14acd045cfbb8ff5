namespace Streethaul.Sim;

/// <summary>
/// Base of the tables that scene components and records keep. Each owner names a type of
/// its own. Records are written as two arrays, one of keys and one of values.
/// </summary>
public abstract class AbstractSerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    /// <summary>Whether an object of any type is one of the keys.</summary>
    public bool ContainsKey(object? key) => key is not null && base.ContainsKey((TKey)key);

    // Declared again, or the form for any object would be taken for keys as well.
    public new bool ContainsKey(TKey key) => base.ContainsKey(key);

    /// <summary>Replaces all entries. Of equal keys the last one counts; a key without a value gets the default.</summary>
    public void SetDictionary(TKey[] newKeys, TValue[] newValues)
    {
        Clear();
        for (var i = 0; i < newKeys.Length; i++)
            this[newKeys[i]] = i < newValues.Length ? newValues[i] : default!;
    }

    public void ForEach(Action<KeyValuePair<TKey, TValue>> action)
    {
        foreach (var pair in this)
            action(pair);
    }

    public void RemoveAll(Predicate<KeyValuePair<TKey, TValue>> match)
    {
        foreach (var pair in this)
            if (match(pair))
                Remove(pair.Key);
    }
}

public class SerializableDictionary<TKey, TValue> : AbstractSerializableDictionary<TKey, TValue> where TKey : notnull;

/// <summary>For values that are objects of the scene.</summary>
public class SerializableObjectDictionary<TKey, TValue>
    : AbstractSerializableDictionary<TKey, TValue> where TKey : notnull where TValue : class;

/// <summary>Keys of the keyboard by the names of actions.</summary>
public class HotkeyDictionary : AbstractSerializableDictionary<string, Key>;

public static class HotkeyDictionaryExtension
{
    public static Key GetKey(this HotkeyDictionary? hotkeys, string key, Key defaultKey) =>
        hotkeys is not null && hotkeys.TryGetValue(key, out var found) ? found : defaultKey;
}
