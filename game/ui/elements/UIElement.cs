using System.Collections;

namespace Streethaul.Ui;

/// <summary>
/// Base of every screen, dialog and list row. <see cref="GameUIOperations"/> opens and closes them; the comments tell
/// when it calls what.
/// </summary>
public abstract class UIElement : TweeningSceneComponent
{
    public eUIType Type;

    /// <summary>Only the bits of the running state.</summary>
    public eUIFlags Flags;

    /// <summary>Set by whoever opens screens. The rows of a list have none.</summary>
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

    /// <summary>Once, when the element is made.</summary>
    public abstract void Initialize();

    /// <summary>At every opening, before the element fades in.</summary>
    public abstract IEnumerator OnEnter();

    /// <summary>At every opening, while the element is still inactive.</summary>
    public virtual void SetCallbacks() { }

    /// <summary>
    /// Every frame while this is the active screen, subscreen or popup. It isn't while it fades in: what must be right from the first
    /// picture on is also set in <see cref="OnEntering"/>.
    /// </summary>
    public virtual void UpdateElement(float dt) { }

    /// <summary>First of all at every opening.</summary>
    public virtual void OnEntering() { }

    /// <summary>When the element has faded in.</summary>
    public virtual IEnumerator OnPostEnter()
    {
        yield break;
    }

    /// <summary>Before a popup fades out.</summary>
    public virtual IEnumerator PreExit()
    {
        yield break;
    }

    /// <summary>At every closing, before or after the fade, by category.</summary>
    public virtual IEnumerator Exit()
    {
        yield break;
    }

    /// <summary>When the element has been hidden.</summary>
    public virtual void Clean() { }

    /// <summary>When what the element shows may have changed, for instance behind an overlay that now closes.</summary>
    public virtual void Refresh() { }
}

/// <summary>An element whose widgets are reached through its own kind of holder.</summary>
public abstract class UIElement<TReferences> : UIElement where TReferences : UIReferences
{
    /// <summary>None on an object that was made without its template.</summary>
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
