using System.Collections;

namespace Streethaul.Ui;

/// <summary>
/// Base class of every screen, dialog and list row. <see cref="GameUIOperations"/> opens and closes them. The comments
/// below tell when it calls each method.
/// </summary>
public abstract class UIElement : TweeningSceneComponent
{
    public eUIType Type;

    /// <summary>The current state of the element. The options are in its <see cref="UIElementDefinition"/>.</summary>
    public eUIFlags Flags;

    /// <summary>Set by <see cref="GameUIOperations"/>. Null for the rows of a list.</summary>
    public Transform? _transform;
    public UIReferences? RefsValue;
    public bool CannotClose;

    public bool IsLocked { get => Has(eUIFlags.Locked); set => Set(eUIFlags.Locked, value); }
    public bool IsVisible { get => Has(eUIFlags.IsVisible); set => Set(eUIFlags.IsVisible, value); }
    public bool IsTransitioningIn { get => Has(eUIFlags.IsTransitioningIn); set => Set(eUIFlags.IsTransitioningIn, value); }
    public bool IsTransitioningOut { get => Has(eUIFlags.IsTransitioningOut); set => Set(eUIFlags.IsTransitioningOut, value); }
    public bool IsTransitioning => IsTransitioningIn || IsTransitioningOut;

    bool Has(eUIFlags flag) => (Flags & flag) != 0;
    void Set(eUIFlags flag, bool value) => Flags = value ? Flags | flag : Flags & ~flag;

    public abstract CanvasGroup? group { get; }

    /// <summary>Called once, when the element is created.</summary>
    public abstract void Initialize();

    /// <summary>Called at every opening, before the element fades in.</summary>
    public abstract IEnumerator OnEnter();

    /// <summary>Called at every opening, while the element is still inactive.</summary>
    public virtual void SetCallbacks() { }

    /// <summary>
    /// Called every frame while this is the active screen, subscreen or popup. Screens and subscreens are active only when they have faded
    /// in, so what must be right from the first picture on is also set in <see cref="OnEntering"/>.
    /// </summary>
    public virtual void UpdateElement(float dt) { }

    /// <summary>Called first at every opening.</summary>
    public virtual void OnEntering() { }

    /// <summary>Called when the element has faded in.</summary>
    public virtual IEnumerator OnPostEnter()
    {
        yield break;
    }

    /// <summary>Called before a popup fades out.</summary>
    public virtual IEnumerator PreExit()
    {
        yield break;
    }

    /// <summary>Called at every closing, before or after the fade, depending on the element's category.</summary>
    public virtual IEnumerator Exit()
    {
        yield break;
    }

    /// <summary>Called when the element was hidden.</summary>
    public virtual void Clean() { }

    /// <summary>Called when the shown data may have changed, for example while an overlay covered the element.</summary>
    public virtual void Refresh() { }
}

/// <summary>An element that reaches its widgets through its own type of <see cref="UIReferences"/>.</summary>
public abstract class UIElement<TReferences> : UIElement where TReferences : UIReferences
{
    /// <summary>Null if the object was created without its template.</summary>
    public TReferences References => (RefsValue as TReferences)!;

    public override CanvasGroup? group => References?.canvasGroup;

    public override void Initialize() { }

    public override IEnumerator OnEnter() => OneFrame();

    protected static IEnumerator OneFrame()
    {
        yield return null;
    }

    protected static Game Game => Game.Instance;
    protected static Player Player => Game.Instance.Player;
    protected static GameUIOperations Screens => Game.Instance.uiOperations;
}
