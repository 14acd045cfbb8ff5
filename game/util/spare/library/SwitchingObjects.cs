namespace Streethaul.Util;

// Activating and deactivating scene objects. Methods with a condition in their name do nothing if the object already has the wanted
// state, so that its components don't start again.
public static partial class ZVUtils
{
    public static void ShowIfHidden(Component c) => SetActiveIfNot(c.Object, true);
    public static void ShowIfHidden(SceneObject o) => SetActiveIfNot(o, true);
    public static void HideIfShown(Component c) => SetActiveIfNot(c.Object, false);
    public static void HideIfShown(SceneObject o) => SetActiveIfNot(o, false);

    public static void Activate(SceneObject o) => o.SetActive(true);
    public static void Activate(Transform t) => t.Object.SetActive(true);
    public static void Deactivate(SceneObject o) => o.SetActive(false);
    public static void Deactivate(Transform t) => t.Object.SetActive(false);

    public static void SetActive(Component component, bool value) => component.Object.SetActive(value);
    public static void SetActive(Transform t, bool value) => t.Object.SetActive(value);
    public static void ToggleActive(SceneObject o) => o.SetActive(!o.IsActive);
    public static void ToggleActive(Component c) => ToggleActive(c.Object);

    public static void SetActiveIfNot(SceneObject o, bool to)
    {
        if (o.IsActive != to)
            o.SetActive(to);
    }

    /// <summary>Checks whether the component is enabled, but activates or deactivates its whole object.</summary>
    public static void SetActiveIfNot(SceneComponent c, bool to)
    {
        if (c.Enabled != to)
            c.Object.SetActive(to);
    }

    public static void SetParentActive(Component c, bool active) => c.Transform.Parent!.Object.SetActive(active);

    /// <summary>Toggles an object twice, so that components start again that only start when they are activated.</summary>
    public static void GoodOldDoubleToggle(Transform? t)
    {
        if (t is null || !t.Object.Exists())
            return;
        ToggleActive(t.Object);
        ToggleActive(t.Object);
    }
}
