using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Base of all widgets that can be pressed, get the focus of keys and gamepad, and be disabled.</summary>
public abstract class Selectable : UiComponent, IPressed
{
    const float DisabledAlpha = 0.45f, HoverLight = 0.09f, PressedLight = 0.16f;

    /// <summary>The panel that gets lighter under the mouse and shows the focus frame.</summary>
    public Image? Face;

    public bool Interactable = true;

    /// <summary>Shows whether the widget is enabled. Without it, a disabled widget is drawn half transparent.</summary>
    public Action<bool>? DisplayEnabled;

    /// <summary>
    /// Whether keys and gamepad can move the focus here. False, for example, for the buttons that are shown during a drive.
    /// </summary>
    public bool IsNavigable = true;

    /// <summary>Whether the widget gets the focus when its screen appears.</summary>
    public bool HasFirstFocus;

    /// <summary>This key or gamepad button presses the widget wherever the focus is, if a click could press it too.</summary>
    public Key ShortcutKey;
    public GamepadButton? ShortcutButton;

    /// <summary>Whether the widget leaves its screen or dialog. Esc and the gamepad's B then press it.</summary>
    public bool GoesBack;

    /// <summary>
    /// Whether the first press of such a key only moves the focus here. Set it where players often press Esc once too often.
    /// </summary>
    public bool GoesBackOnlyWithFocus;

    /// <summary>
    /// False while the widget is inactive, while it or a canvas group around it is disabled, and while the screen changes to the next one.
    /// </summary>
    public bool CanUse
    {
        get
        {
            if (!Interactable || !this.Exists() || !Object.IsActiveInHierarchy || Host.Ui.IsChanging)
                return false;
            for (var rect = Rect; rect is not null; rect = rect.Parent)
                if (rect.Group is { Interactable: false })
                    return false;
            return true;
        }
    }

    /// <summary>
    /// A disabled widget without <see cref="DisplayEnabled"/> is half transparent. Canvas groups don't count, so that a fading group
    /// doesn't look disabled.
    /// </summary>
    internal float OwnAlpha => Interactable || DisplayEnabled is not null ? 1 : DisabledAlpha;

    bool wasInteractable = true;

    /// <summary>The action of the widget. Enter, a shortcut and a click call it.</summary>
    public abstract void Press();

    internal void PressByPlayer()
    {
        Host.Ui.Focus.LastPressed = this;
        Host.Ui.ReportPress();
        Press();
    }

    /// <summary>Lets the widget handle an arrow key itself. Returns true if it did, so that the focus stays.</summary>
    internal virtual bool TakeStep(Vector2 direction) => false;

    internal void ShowState()
    {
        if (DisplayEnabled is { } display && wasInteractable != Interactable)
        {
            wasInteractable = Interactable;
            display(Interactable);
        }
        if (Face is null)
            return;
        var ui = Host.Ui;
        var isHeld = ui.Pointers.IsHeld(this);
        Face.Highlight = !CanUse ? 0 : isHeld ? PressedLight : ui.Pointers.Hovered == this ? HoverLight : 0;
        Face.HasFocusFrame = ui.Focus.IsShown && ui.Focus.Current == this;
    }

    protected virtual void HeldDown(Vector2 at) { }
    protected virtual void HeldDragged(Vector2 at) { }

    protected virtual void LetGo(bool isOver)
    {
        if (isOver && CanUse)
            PressByPlayer();
    }

    void IPressed.PointerDown(Vector2 at) => HeldDown(at);
    void IPressed.PointerDragged(Vector2 at, Vector2 movement) => HeldDragged(at);
    void IPressed.PointerUp(bool isOver) => LetGo(isOver);

    protected internal override void Attached()
    {
        base.Attached();
        Rect.Widget = this;
        Face ??= Get<Image>();
    }

    protected internal override void ActivityChanged(bool active)
    {
        if (!active)
            Host.Ui.Pointers.Drop(this);
    }

    protected internal override void Detached()
    {
        Host.Ui.Pointers.Drop(this);
        Rect.Widget = null;
    }
}
