using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Base of what can be pressed, reached by keys and gamepad, and switched off.</summary>
public abstract class Selectable : UiComponent, IPressed
{
    const float DisabledAlpha = 0.45f, HoverLight = 0.09f, PressedLight = 0.16f;

    /// <summary>The panel that gets lighter under the mouse and carries the focus frame.</summary>
    public Image? Face;

    public bool Interactable = true;

    /// <summary>Shows whether the widget is switched on; without it a switched-off widget is drawn faintly.</summary>
    public Action<bool>? LookUsable;

    /// <summary>Off for widgets that keys and gamepad only reach by their shortcut, such as those over the road.</summary>
    public bool IsNavigable = true;

    /// <summary>Has the focus when its screen appears.</summary>
    public bool HasFirstFocus;

    /// <summary>Press it from anywhere, as long as a click would.</summary>
    public Key ShortcutKey;
    public GamepadButton? ShortcutButton;

    /// <summary>Leaves its screen or dialog, so Esc and the gamepad's B press it.</summary>
    public bool GoesBack;

    /// <summary>False while it, or a canvas group above it, is switched off, and while one screen gives way to the next.</summary>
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

    /// <summary>Fades of groups must not look like a switched-off widget, so only its own switch counts.</summary>
    internal float OwnAlpha => Interactable || LookUsable is not null ? 1 : DisabledAlpha;

    bool wasUsable = true;

    /// <summary>What Enter, a shortcut or a click does.</summary>
    public abstract void Press();

    internal void PressByPlayer()
    {
        Host.Ui.Focus.LastPressed = this;
        Host.Ui.ReportPress();
        Press();
    }

    /// <summary>Uses a step of the arrow keys itself instead of handing on the focus.</summary>
    internal virtual bool TakesStep(Vector2 direction) => false;

    internal void ShowState()
    {
        if (wasUsable != Interactable)
            LookUsable?.Invoke(wasUsable = Interactable);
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
