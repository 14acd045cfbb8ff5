using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Streethaul.Util;

/// <summary>
/// Helpers for lists and scene objects. Those that the game itself doesn't use are in spare/library/.
/// </summary>
public static partial class ZVUtils
{
    static Random SharedRandom => Host.CurrentRandom;

    // ---- lists ----

    public static int RandomIndex<T>(IReadOnlyList<T> list) => SharedRandom.Next(list.Count);
    public static T RandomElement<T>(IReadOnlyList<T> list) => list[RandomIndex(list)];

    /// <summary>
    /// Returns consecutive items from a random start, which continue at the front of the list after its end. A list with too few items is
    /// returned whole.
    /// </summary>
    public static List<T> PseudoRandomElements<T>(IReadOnlyList<T> list, int count)
    {
        if (count >= list.Count)
            return [.. list];
        var picked = new List<T>();
        for (int i = 0, at = RandomIndex(list); i < count; i++)
            picked.Add(list[(at + i) % list.Count]);
        return picked;
    }

    public static List<T> ElementsSatisfyingCondition<T>(IReadOnlyList<T> list, Predicate<T> condition)
    {
        var found = new List<T>();
        for (var i = 0; i < list.Count; i++)
            if (condition(list[i]))
                found.Add(list[i]);
        return found;
    }

    public static void AllocIfNull<T>([NotNull] ref T? target) where T : class, new()
    {
        if (IsNothing(target))
            target = new T();
    }

    /// <summary>A destroyed scene object counts as null.</summary>
    static bool IsNothing([NotNullWhen(false)] object? o) => o is null or EngineObject { IsDestroyed: true };

    // ---- scene objects ----

    public static void Show(Component it) => it.Object.SetActive(true);
    public static void Show(SceneObject it) => it.SetActive(true);
    public static void Hide(SceneObject it) => it.SetActive(false);

    public static void Hide(Component? it)
    {
        if (it.Exists())
            it.Object.SetActive(false);
    }

    public static void Reset(Transform t)
    {
        t.LocalPosition = Vector3.Zero;
        t.LocalRotation = Quaternion.Identity;
        t.LocalScale = Vector3.One;
    }

    /// <summary>
    /// Destroys an object, a component, a mesh or a texture. A scene object is destroyed at the end of the frame, but removed from its
    /// parent at once.
    /// </summary>
    public static void Destroy(EngineObject? obj)
    {
        if (!obj.Exists())
            return;
        switch (obj)
        {
            case Component component:
                component.Destroy();
                break;
            case SceneObject o:
                o.Transform.SetParent(null, keepWorld: false);
                o.Destroy();
                break;
            case Mesh mesh:
                mesh.Destroy();
                break;
            case Texture texture:
                texture.Destroy();
                break;
        }
    }
}
