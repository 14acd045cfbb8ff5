using System.Numerics;

namespace Streethaul.Engine;

/// <summary>An area that reports when a finger or the mouse presses it, even while its canvas group isn't interactable.</summary>
public sealed class PressArea : UiComponent, IPressed
{
    public event Action? Pressed, Released;

    /// <summary>Called with the movement in pixels while the pointer is held down.</summary>
    public event Action<Vector2>? Dragged;

    public bool IsHeld { get; private set; }

    /// <summary>The pointer's last position while it was held down, in pixels.</summary>
    public Vector2 HeldAt { get; private set; }

    public void ClearListeners()
    {
        Pressed = null;
        Released = null;
        Dragged = null;
    }

    void IPressed.PointerDown(Vector2 at)
    {
        IsHeld = true;
        HeldAt = at;
        Pressed?.Invoke();
    }

    void IPressed.PointerDragged(Vector2 at, Vector2 movement)
    {
        HeldAt = at;
        Dragged?.Invoke(movement);
    }

    void IPressed.PointerUp(bool isOver)
    {
        IsHeld = false;
        Released?.Invoke();
    }

    protected internal override void ActivityChanged(bool active)
    {
        if (!active)
            Host.Ui.Pointers.Drop(this);
    }

    protected internal override void Detached() => Host.Ui.Pointers.Drop(this);
}
