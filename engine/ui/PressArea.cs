using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Reports a finger or the mouse held on it. Goes on working while its canvas group is not interactable.</summary>
public sealed class PressArea : UiComponent, IPressed
{
    public event Action? Pressed, Released;

    /// <summary>Pixels moved while held.</summary>
    public event Action<Vector2>? Dragged;

    public bool IsHeld { get; private set; }

    /// <summary>The pixel where it is held, or was last.</summary>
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
