using System.Collections;

namespace Streethaul.Ui;

/// <summary>
/// Shows and closes the game's screens. There are five categories, from back to front: underlays, screens, subscreens (pages of a
/// screen), overlays and popups. Requests to show an element are put in a queue, and later frames process one at a time.
/// </summary>
public sealed class GameUIOperations
{
    public readonly Game Instance;

    /// <summary>The elements by type. The element may be null; it is then created when it is first shown.</summary>
    public Dictionary<eUIType, UIElement?> UI_Elements = [];

    /// <summary>The parent of all screens. It is null in a scene without screens, and so are the layers.</summary>
    public Transform? UI_mainRoot;
    public Transform? UI_ScreensTransform, UI_SubscreensTransform, UI_PopupsTransform, UI_OverlaysTransform, UI_UnderlaysTransform;

    public readonly eUIType[] ScreenTypes =
        [eUIType.DriveHud, eUIType.GarageHud, eUIType.MissionEnd, eUIType.IntroHud, eUIType.DrivePause, eUIType.CompanyLevelUp];
    public readonly eUIType[] SubscreenTypes = [eUIType.Main, eUIType.Profile, eUIType.Garage, eUIType.Shop, eUIType.Jobs];
    public readonly eUIType[] PopupTypes = [eUIType.TestingIntro, eUIType.TestingOutro, eUIType.OverlayAlert, eUIType.UnlockNew];
    public readonly eUIType[] OverlayTypes =
        [eUIType.Wash, eUIType.Settings, eUIType.FadeToBlackAlert, eUIType.JobDisclaimer, eUIType.TutorialCompleteOutro];
    public readonly eUIType[] UnderlayTypes = [eUIType.TruckFront3D];

    public bool UI_IsProcessingShowRequests;
    public Queue<UIShowElementRequest> UI_ShowElementRequests = new();
    public Queue<UIPopupRequest> UI_PopupRequests = new();
    public Stack<UIPopupRequest> UI_PopupStack = new();
    public Stack<UIElement> UI_SubscreenStack = new();

    /// <summary>Actions that run once, when an element of the type is next closed.</summary>
    public Dictionary<eUIType, Action?> onUICloseAction = [];
    public UIElement? UI_ActiveScreen, UI_ActiveOverlay, UI_ActiveUnderlay;
    public UIClickShield? SubscreenShield, PopupShield;

    readonly UIElementLoader loader;
    readonly UIShowing showing;
    readonly UIClosing closing;
    readonly UISequences sequences;

    public GameUIOperations(Game gameInstance)
    {
        Instance = gameInstance;
        var fades = new UIFades(this);
        var transitions = new UITransitions(this, fades);
        loader = new UIElementLoader(this);
        showing = new UIShowing(this, loader, transitions, fades);
        closing = new UIClosing(this, transitions);
        sequences = new UISequences(this);
    }

    public UIPopupRequest? UI_ActivePopupRequest => UI_PopupStack.TryPeek(out var request) ? request : null;
    public UIElement? UI_ActivePopup => UI_ActivePopupRequest?.Popup;
    public UIElement? UI_ActiveSubscreen => UI_SubscreenStack.TryPeek(out var element) ? element : null;
    public UIGarageHud? Screen_GarageHud => GetElement(eUIType.GarageHud) as UIGarageHud;

    // ---- called by the hub ----

    public void Initialize()
    {
        loader.FindLayers();
        if (UI_mainRoot is null)
            return;
        SubscreenShield = InitShield(UI_mainRoot.Object.Child("SubscreenShield")!.Transform);
        PopupShield = InitShield(UI_mainRoot.Object.Child("PopupShield")!.Transform);
    }

    UIClickShield InitShield(Transform t)
    {
        var shield = new UIClickShield { canvasGroup = t.Object.Get<CanvasGroup>()!, Button = t.Object.Get<Button>()! };
        shield.Button.Clicked += OnShieldClicked;
        shield.SetVisible(false, 0.5f);
        return shield;
    }

    void OnShieldClicked()
    {
        if (UI_ActivePopup.Exists())
            UI_CloseElement(UI_ActivePopup.Type);
        else if (UI_ActiveSubscreen.Exists())
            UI_CloseElement(UI_ActiveSubscreen.Type);
    }

    public void LoadDefaultUIElements()
    {
        if (UI_mainRoot is null)
            return;
        foreach (var type in (ReadOnlySpan<eUIType>)[eUIType.IntroHud, eUIType.TruckFront3D, eUIType.Garage, eUIType.Main,
            eUIType.GarageHud, eUIType.MissionEnd, eUIType.DriveHud, eUIType.Settings, eUIType.OverlayAlert])
            loader.UI_LoadElement(type);
    }

    /// <summary>
    /// Creates the elements that are shown in the middle of a drive, because creating them there would cause a long frame.
    /// </summary>
    public void LoadDriveUIElements() => loader.UI_GetOrCreateElement(eUIType.FadeToBlackAlert);

    /// <summary>Called every frame. While the game is paused, the time is 0.</summary>
    public void Update(float dt)
    {
        showing.Continue();
        UpdateElement(UI_ActiveSubscreen, dt);
        UpdateElement(UI_ActivePopup, dt);
        UpdateElement(UI_ActiveScreen, dt);
        // Subscreens and popups don't count, because the player can use the rest of the screen while they change.
        Instance.Host.Ui.IsChanging = IsChanging(ScreenTypes) || IsChanging(OverlayTypes);
    }

    /// <summary>Whether a page is opening or closing. To open or close another one now would affect the wrong page.</summary>
    public bool IsPageChanging => IsChanging(SubscreenTypes);

    bool IsChanging(eUIType[] types)
    {
        foreach (var request in UI_ShowElementRequests)
            if (types.Contains(request.ElementType))
                return true;
        foreach (var element in UI_Elements.Values)
            if (UI_IsElementInTransition(element) && types.Contains(element!.Type))
                return true;
        return false;
    }

    static void UpdateElement(UIElement? element, float dt)
    {
        if (element.Exists())
            element.UpdateElement(dt);
    }

    // ---- for the rest of the game ----

    /// <summary>
    /// Requests an element. It appears in a later frame, when no other element opens or closes, so it isn't visible right after this call.
    /// </summary>
    public void UI_ShowElement(eUIType ElementType, bool StackIt, Action? OnClosed = null)
    {
        UI_ShowElementRequests.Enqueue(new UIShowElementRequest
        {
            Element = loader.UI_GetOrCreateElement(ElementType), ElementType = ElementType, ShouldStack = StackIt,
        });
        if (OnClosed is not null)
            onUICloseAction.TryAdd(ElementType, OnClosed);
    }

    public void UI_ShowElementsInSequence(eUIType first, eUIType second) => sequences.Show(first, second);
    public void UI_ShowElementsInSequence(eUIType first, eUIType second, eUIType third) => sequences.Show(first, second, third);
    public void UI_ShowElementsInSequence(Action? OnSequenceEnd, params eUIType[] types) => sequences.Show(OnSequenceEnd, types);

    /// <summary>
    /// Closes an element, and runs the action that was registered for closing its type. An element that is still opening stays open, and
    /// the callback isn't called, but the action runs all the same. During another call for this type, the call does nothing.
    /// </summary>
    public void UI_CloseElement(eUIType ElementType, Action? OnClosed = null) => closing.Close(ElementType, OnClosed);

    /// <summary>Closes an element, but doesn't run the action that was registered for closing its type.</summary>
    public void UI_CloseElement(UIElement element, Action? OnClosed = null) => closing.Close(element, OnClosed);

    public void RefreshActiveUI()
    {
        if (UI_ActiveSubscreen.Exists())
            UI_ActiveSubscreen.Refresh();
        if (UI_ActivePopup.Exists())
            UI_ActivePopup.Refresh();
        if (UI_ActiveScreen.Exists())
            UI_ActiveScreen.Refresh();
    }

    public void SetElementActive(eUIType type, bool active)
    {
        if (GetElement(type) is { IsDestroyed: false } element && element.Object.IsActive != active)
            element.Object.SetActive(active);
    }

    public UIElement? GetElement(eUIType type) => UI_Elements.GetValueOrDefault(type);

    // ---- questions ----

    public bool UI_IsTypeScreen(eUIType type) => ScreenTypes.Contains(type);
    public bool UI_IsTypeSubscreen(eUIType type) => SubscreenTypes.Contains(type);
    public bool UI_IsTypePopup(eUIType type) => PopupTypes.Contains(type);
    public bool UI_IsTypeOverlay(eUIType type) => OverlayTypes.Contains(type);
    public bool UI_IsTypeUnderlay(eUIType type) => UnderlayTypes.Contains(type);

    public UIElement? UI_GetFirstElementInTransition()
    {
        foreach (var element in UI_Elements.Values)
            if (element.Exists() && element.IsTransitioning)
                return element;
        return null;
    }

    public bool UI_IsAnyElementInTransition => UI_GetFirstElementInTransition() is not null;
    public static bool UI_IsElementInTransition(UIElement? element) => element.Exists() && element.IsTransitioning;
    public bool UI_IsActivePopup(eUIType type) => UI_ActivePopup is { } popup && popup.Exists() && popup.Type == type;
    public bool UI_IsActivePopup() => UI_ActivePopup.Exists();
    public bool UI_IsElementLoaded(eUIType type) => GetElement(type).Exists();

    public static bool UI_HasFlag(eUIType type, eUIFlags flag) => UI_HasFlag(UIData.UI_GetDefinition(type), flag);

    public static bool UI_HasFlag(UIElementDefinition? definition, eUIFlags flag) =>
        definition is not null && (definition.Flags & flag) != 0;

    public static eTransitionType UI_GetElementTransition(eUIType type) => UIData.UI_GetDefinition(type)?.TransitionType ?? default;
    public static eUIType UI_GetElementUnderlayType(eUIType type) => UIData.UI_GetDefinition(type)?.UnderlayType ?? default;

    /// <summary>Runs a routine on the hub instead of the element, because hiding an element would stop its routines.</summary>
    internal Routine Run(IEnumerator steps) => Instance.StartRoutine(steps);

    internal UIElement? UnderlayOf(UIElement element) =>
        UI_HasFlag(element.Type, eUIFlags.IncludesUnderlay) ? GetElement(UI_GetElementUnderlayType(element.Type)) : null;
}
