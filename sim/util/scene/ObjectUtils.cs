/*
 * Looks up objects by type in the current host. The finders share All, which reads Host.Current
 * when called and gives an empty sequence if there is no host, so a search then returns null or an
 * empty array instead of throwing.
 */
namespace Streethaul.Sim;

/// <summary>Ids of objects, and finding objects by type. A stored id of -1 means no object.</summary>
public static class ObjectUtils
{
    public const string InstanceIdText = "InstanceId";
    public const int None = -1;

    public static int GetInstanceID(EngineObject o) => o.InstanceId;
    public static bool IsNone(int id) => id == None;

    public static T? FindObjectOfType<T>(bool includeInactive = false) where T : class => All<T>(includeInactive).FirstOrDefault();
    public static T[] FindObjectsOfType<T>(bool includeInactive = false) where T : class => [.. All<T>(includeInactive)];

    /// <summary>
    /// Goes through the scene components and keeps those that fit the type, so derived classes and
    /// implementers of an interface match too.
    /// </summary>
    public static SceneComponent? FindObjectOfType(Type type, bool includeInactive = false) =>
        All<SceneComponent>(includeInactive).FirstOrDefault(type.IsInstanceOfType);
    public static SceneComponent[] FindObjectsOfType(Type type, bool includeInactive = false) =>
        [.. All<SceneComponent>(includeInactive).Where(type.IsInstanceOfType)];

    static IEnumerable<T> All<T>(bool includeInactive) where T : class => Host.Current?.FindAll<T>(includeInactive) ?? [];
}
