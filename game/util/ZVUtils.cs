using System.Numerics;

namespace Streethaul.Util;

/// <summary>Showing and hiding, picking at random, and sizing lists.</summary>
public static class ZVUtils
{
    // ---- showing and hiding ----

    public static void Show(Component it) => it.Object.SetActive(true);
    public static void Show(SceneObject it) => it.SetActive(true);
    public static void Hide(SceneObject it) => it.SetActive(false);

    public static void Hide(Component? it)
    {
        if (it.Exists()) it.Object.SetActive(false);
    }

    public static void ShowIfHidden(Component c) => ShowIfHidden(c.Object);
    public static void HideIfShown(Component c) => HideIfShown(c.Object);

    public static void ShowIfHidden(SceneObject o)
    {
        if (!o.IsActive) o.SetActive(true);
    }

    public static void HideIfShown(SceneObject o)
    {
        if (o.IsActive) o.SetActive(false);
    }

    public static void SetActive(Component component, bool value) => component.Object.SetActive(value);

    public static void Reset(Transform t) => (t.LocalPosition, t.LocalRotation, t.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);

    public static T GetOrAddComponent<T>(SceneObject o) where T : Component, new() => o.GetOrAdd<T>();
    public static T GetOrAddComponent<T>(Component c) where T : Component, new() => c.Object.GetOrAdd<T>();

    // ---- picking ----

    public static int RandomIndex<T>(IReadOnlyList<T> list) => (Host.Current?.Random ?? Random.Shared).Next(list.Count);
    public static T RandomElement<T>(IReadOnlyList<T> list) => list[RandomIndex(list)];

    /// <summary>Neighbours in the list from a random start, wrapping around its end; all of them when it is short.</summary>
    public static List<T> PseudoRandomElements<T>(IReadOnlyList<T> list, int count)
    {
        if (count >= list.Count) return [.. list];
        var picked = new List<T>();
        for (int i = 0, at = RandomIndex(list); i < count; i++) picked.Add(list[(at + i) % list.Count]);
        return picked;
    }

    public static List<T> ElementsSatisfyingCondition<T>(IReadOnlyList<T> list, Predicate<T> condition)
    {
        var found = new List<T>();
        for (var i = 0; i < list.Count; i++)
            if (condition(list[i])) found.Add(list[i]);
        return found;
    }

    public static T LastItem<T>(IReadOnlyList<T> items) => items[^1];
    public static bool Contains<T>(IReadOnlyList<T> list, T item) => list.Contains(item);

    public static TValue? ValueOrDefault<TKey, TValue>(IReadOnlyDictionary<TKey, TValue> map, TKey key) where TKey : notnull =>
        map.TryGetValue(key, out var value) ? value : default;

    // ---- sizing ----

    public static void UpdateList<T>(ref List<T>? it, int newSize, Func<T> newInstance)
    {
        it ??= [];
        if (newSize < it.Count) it.RemoveRange(newSize, it.Count - newSize);
        while (it.Count < newSize) it.Add(newInstance());
    }

    public static void AllocIfNull<T>(ref T? target) where T : class, new()
    {
        if (target is null || target is EngineObject { IsDestroyed: true }) target = new T();
    }

    // ---- equality ----

    public static bool GenericEquals<T>(T? a, T? b) => a is null ? b is null : a.Equals(b);

    public static int CombineHashCodes(object item0, object item1) => unchecked(item0.GetHashCode() * 31 + item1.GetHashCode() + 16337);
}
