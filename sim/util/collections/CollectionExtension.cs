using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Sim;

/// <summary>Small operations on lists that may be null.</summary>
public static class CollectionExtension
{
    static Random Draws => Host.CurrentRandom;

    public static bool IsEmpty<T>([NotNullWhen(false)] this ICollection<T>? collection) => collection is not { Count: > 0 };

    /// <summary>Adds the element if the collection doesn't contain it.</summary>
    public static bool TryToAdd<T>(this ICollection<T>? collection, T? element)
    {
        if (collection is null || element is null || collection.Contains(element))
            return false;
        collection.Add(element);
        return true;
    }

    public static bool TryToAdd<T>(this ICollection<T>? collection, IEnumerable<T>? newCollection)
    {
        if (collection is null || newCollection is null)
            return false;
        foreach (var element in newCollection)
            collection.TryToAdd(element);
        return true;
    }

    public static bool TryToRemove<T>(this ICollection<T>? collection, T? element) =>
        collection is not null && element is not null && collection.Remove(element);

    /// <summary>Returns the default value if the list is empty.</summary>
    public static T? GetRandomElement<T>(this IReadOnlyList<T>? list) => list is { Count: > 0 } ? list[Draws.Next(list.Count)] : default;

    /// <summary>Returns -1 if the list is empty.</summary>
    public static int GetRandomIndex<T>(this IReadOnlyCollection<T>? list) => list is { Count: > 0 } ? Draws.Next(list.Count) : -1;

    public static void Add<T>([NotNull] ref T[]? array, T element) => array = [.. array ?? [], element];

    /// <summary>Removes nulls and destroyed objects.</summary>
    public static void ClearNullObjects<T>(this List<T> list) where T : class? =>
        list.RemoveAll(static element => element is null or EngineObject { IsDestroyed: true });

    /// <summary>The components may leave the list by themselves when they are destroyed.</summary>
    public static void DestroySceneObjects<T>(this List<T>? components) where T : Component?
    {
        foreach (var component in components?.ToArray() ?? [])
            component?.Object.DestroyNow();
        components?.Clear();
    }

    public static void DestroySceneObjects(this List<SceneObject>? objects)
    {
        foreach (var o in objects?.ToArray() ?? [])
            o?.DestroyNow();
        objects?.Clear();
    }
}
