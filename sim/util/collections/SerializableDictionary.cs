namespace Streethaul.Sim;

/// <summary>
/// The base of dictionaries in scene components and records. The entries stay in the order in which they were added, which numbers the
/// skins of pedestrians, for example.
/// </summary>
public abstract class AbstractSerializableDictionary<TKey, TValue> : OrderedDictionary<TKey, TValue> where TKey : notnull
{
    /// <summary>Whether the object is one of the keys.</summary>
    public bool ContainsKey(object? key) => key is not null && base.ContainsKey((TKey)key);

    // Without this declaration, the overload for objects would also be chosen for keys.
    public new bool ContainsKey(TKey key) => base.ContainsKey(key);

    /// <summary>Replaces all entries. If a key occurs twice, its last value counts; a key without a value gets the default.</summary>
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
        foreach (var pair in this.Where(pair => match(pair)).ToArray())
            Remove(pair.Key);
    }
}

public class SerializableDictionary<TKey, TValue> : AbstractSerializableDictionary<TKey, TValue> where TKey : notnull;

/// <summary>For values that are objects of a class.</summary>
public class SerializableObjectDictionary<TKey, TValue>
    : AbstractSerializableDictionary<TKey, TValue> where TKey : notnull where TValue : class;

/// <summary>Maps names of actions to keys of the keyboard.</summary>
public class HotkeyDictionary : AbstractSerializableDictionary<string, Key>;

public static class HotkeyDictionaryExtension
{
    public static Key GetKey(this HotkeyDictionary? hotkeys, string key, Key defaultKey) =>
        hotkeys is not null && hotkeys.TryGetValue(key, out var found) ? found : defaultKey;
}
