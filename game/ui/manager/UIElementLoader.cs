/*
 * Fills UI_Elements. FindLayers must run first, because FindOrMake looks under the parent layer of
 * a type and gives up when that is null. An element is a child named after its type, or is
 * instantiated from a template and given that name. UI_LoadElement prepares types ahead of use,
 * and UI_GetOrCreateElement serves requests on demand; both hide an element they have just set up.
 */
namespace Streethaul.Ui;

/// <summary>Finds each element in the scene, or creates it from its template.</summary>
sealed class UIElementLoader(GameUIOperations ui)
{
    public void FindLayers()
    {
        if (ui.Instance.Host.Find("ui_main") is not { } root)
            return;
        Transform Layer(string name) => root.Child(name)!.Transform;
        ui.UI_mainRoot = root.Transform;
        ui.UI_ScreensTransform = Layer("Screens");
        ui.UI_SubscreensTransform = Layer("Subscreens");
        ui.UI_PopupsTransform = Layer("Popups");
        ui.UI_OverlaysTransform = Layer("Overlays");
        ui.UI_UnderlaysTransform = Layer("Underlays");
    }

    public void UI_LoadElement(eUIType type)
    {
        if (!GameUIOperations.UI_HasFlag(type, eUIFlags.InitOnGameLoad))
        {
            ui.UI_Elements[type] = null;
            return;
        }
        var element = FindOrMake(type);
        if (element is null)
            return;
        UI_InitElement(element, type);
        ZVUtils.Hide(element);
    }

    public UIElement? UI_GetOrCreateElement(eUIType type)
    {
        if (ui.GetElement(type) is { IsDestroyed: false } existing)
            return existing;
        // Reached for a null entry, a missing one or a destroyed element, whose entry is then
        // replaced.
        var element = FindOrMake(type);
        if (element is null)
            return null;
        // Set here too, because a type without InitOnDemand skips UI_InitElement and isn't
        // initialized by this call.
        element._transform = element.Transform;
        element.Type = type;
        ui.UI_Elements[type] = element;
        if (GameUIOperations.UI_HasFlag(type, eUIFlags.InitOnDemand))
            UI_InitElement(element, type);
        ZVUtils.Hide(element);
        return element;
    }

    /// <summary>
    /// Returns null in a scene without screens. Also returns null, and logs an error, if there is neither an object nor a template for the
    /// type.
    /// </summary>
    UIElement? FindOrMake(eUIType type)
    {
        if (UI_GetElementParent(type) is not { } parent)
            return null;
        var o = parent.Object.Child(type.ToString());
        if (o is null && UIData.UI_GetTemplate(type) is { } template)
            o = UI_NewElement(template, parent, type.ToString());
        if (o?.Get<UIElement>() is { } element)
            return element;
        Log.Error($"There is no screen for {type}.");
        return null;
    }

    /// <summary>
    /// A type in none of the four lists falls through to the underlays. For example, Wash is in
    /// OverlayTypes, so its parent is UI_OverlaysTransform.
    /// </summary>
    Transform? UI_GetElementParent(eUIType type) =>
        ui.UI_IsTypeScreen(type) ? ui.UI_ScreensTransform
        : ui.UI_IsTypeSubscreen(type) ? ui.UI_SubscreensTransform
        : ui.UI_IsTypePopup(type) ? ui.UI_PopupsTransform
        : ui.UI_IsTypeOverlay(type) ? ui.UI_OverlaysTransform
        : ui.UI_UnderlaysTransform;

    SceneObject UI_NewElement(Template template, Transform parent, string name)
    {
        var made = ui.Instance.helperOperations.Instantiate(template, parent);
        // FindOrMake searches by this name, so a later call finds this object instead of making
        // another.
        made.Name = name;
        return made;
    }

    void UI_InitElement(UIElement element, eUIType type)
    {
        // Registered before Initialize, so code that runs there can already look the element up.
        ui.UI_Elements[type] = element;
        element._transform = element.Transform;
        element.Type = type;
        element.Initialize();
    }
}
