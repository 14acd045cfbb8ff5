/*
 * Gives shared static calls for looking up, adding and switching components, and for creating
 * scene objects from templates. The generic methods pass straight on to the SceneObject that owns
 * the component or transform. The variants that take a Type search the object's component list and
 * fall back to the private Add, which reaches the generic method through reflection. Lookups by
 * child name lean on FindGO and FindChildRecursive, and the GetShown family changes a state and
 * hands its argument back for chaining.
 */
using System.Numerics;
using System.Reflection;

namespace Streethaul.Util;

// Adding, finding and enabling components, and copying templates.
public static partial class ZVUtils
{
    public static T AddComponent<T>(Component c) where T : Component, new() => c.Object.Add<T>();
    public static T AddComponent<T>(Transform t) where T : Component, new() => t.Object.Add<T>();
    public static T GetOrAddComponent<T>(SceneObject o) where T : Component, new() => o.GetOrAdd<T>();
    public static T GetOrAddComponent<T>(Component c) where T : Component, new() => c.Object.GetOrAdd<T>();
    public static Component GetOrAddComponent(Component c, Type type) => GetOrAddComponent(c.Object, type);
    /// <summary>
    /// A component of a derived type, or one that implements the given interface, also counts as
    /// present, so nothing is added then.
    /// </summary>
    public static Component GetOrAddComponent(SceneObject o, Type type) =>
        o.Components.FirstOrDefault(type.IsInstanceOfType) ?? Add(o, type);

    /// <summary>
    /// The type is known only at run time, so the generic Add is closed over it by reflection. The
    /// lookup by name alone needs Add to be the one public method of that name, because overloads
    /// would make it ambiguous. The single null fills Add's parameter, which reflection doesn't
    /// fill by itself. DoNotWrapExceptions lets an exception from Add reach the caller as it is,
    /// not inside a TargetInvocationException.
    /// </summary>
    static Component Add(SceneObject o, Type type) => (Component)typeof(SceneObject).GetMethod(nameof(SceneObject.Add))!
        .MakeGenericMethod(type).Invoke(o, BindingFlags.DoNotWrapExceptions, null, [null], null)!;

    public static bool HasComponent<T>(SceneObject source) where T : Component => source.Get<T>() is not null;
    public static bool HasComponent<T>(Transform source) where T : Component => HasComponent<T>(source.Object);
    public static bool HasComponent(SceneObject source, Type type) => source.Components.Any(type.IsInstanceOfType);
    /// <summary>
    /// Compares the short name of the exact runtime type, without namespace. Unlike the variant
    /// with a Type, it doesn't match a base class.
    /// </summary>
    public static bool HasComponent(SceneObject source, string typeName) => source.Components.Any(c => c.GetType().Name == typeName);

    public static Component[] GetAllComponents(SceneObject o) => [.. o.Components];
    public static EngineObject[] GetAllComponentsIncludingSelf(SceneObject o) => [o, .. o.Components];
    public static string[] GetComponentsNames(SceneObject o) => [.. o.Components.Select(c => c.GetType().Name)];

    /// <summary>
    /// The name may be a path such as "door/handle", because FindGO splits it. The result is null
    /// if a part of the path or the component is missing.
    /// </summary>
    public static T? GetComponentInChild<T>(Transform root, string childName) where T : Component => FindGO(root, childName)?.Get<T>();

    public static T? GetComponentInChild<T>(Component root, string childName) where T : Component =>
        GetComponentInChild<T>(root.Transform, childName);

    public static T? GetComponentInChild<T>(SceneObject o, string childName) where T : Component =>
        GetComponentInChild<T>(o.Transform, childName);

    /// <summary>
    /// Only the first object with this name is asked for the component. If it has none, the result
    /// is null even when a later object of the same name has one.
    /// </summary>
    public static T? GetComponentInChildRecursive<T>(Transform root, string childName) where T : Component =>
        FindChildRecursive(root, childName)?.Object.Get<T>();

    public static T CreateGoWithMb<T>(string name, Transform? parent = null) where T : Component, new() =>
        CreateGoWithMb<T>(name, out _, parent);

    public static T CreateGoWithMb<T>(string name, out SceneObject createdGo, Transform? parent = null) where T : Component, new()
    {
        createdGo = CreateGo(name, parent);
        return createdGo.Add<T>();
    }

    public static SceneObject InstantiateNew(Template source) => InstantiateNew(source, Vector3.Zero);
    public static SceneObject InstantiateNew(Template source, Vector3 pos) => InstantiateNew(source, pos, Quaternion.Identity);

    public static SceneObject InstantiateNew(Template source, Vector3 pos, Quaternion rot)
    {
        // Needs a running game with an active scene, otherwise this line throws. The object is
        // placed only after it was created, so code that runs within Create doesn't see pos and
        // rot yet.
        var made = Host.Current!.ActiveScene!.Create(source);
        made.Transform.Place(pos, rot);
        return made;
    }

    // ---- methods that switch a component or its object on or off, and return the component ----

    public static T GetShown<T>(T it) where T : SceneComponent => GetActive(it, true);
    public static T GetHidden<T>(T it) where T : SceneComponent => GetActive(it, false);
    public static T GetEnabled<T>(T it) where T : SceneComponent => Switched(it, true);
    public static T GetDisabled<T>(T it) where T : SceneComponent => Switched(it, false);

    /// <summary>
    /// Works on the active state through SetActiveIfNot, whereas GetEnabled and GetDisabled set
    /// only the component's own Enabled flag.
    /// </summary>
    public static T GetActive<T>(T it, bool isActive) where T : SceneComponent
    {
        SetActiveIfNot(it, isActive);
        return it;
    }

    static T Switched<T>(T it, bool isOn) where T : SceneComponent
    {
        it.Enabled = isOn;
        return it;
    }
}
