using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Base of controls that one finger or the mouse drags. Other fingers are ignored until the first one lets go.</summary>
public abstract class TouchControl : SceneComponent
{
    const int NoPointer = -1;
    int activePointerId = NoPointer;

    protected RectTransform Rect => Object.Get<RectTransform>()!;
    public bool IsHeld => activePointerId != NoPointer;

    /// <summary>The area in which a drag can begin.</summary>
    protected virtual RectTransform Area => Rect;

    protected override void TurnedOn() => Host.Input.Happened += OnInput;

    protected override void TurnedOff()
    {
        Host.Input.Happened -= OnInput;
        LetGo();
    }

    void OnInput(InputEvent e)
    {
        if (e is { Kind: InputKind.PointerDown, Code: (int)PointerButton.Left })
            Press(e);
        else if (e.Kind == InputKind.FocusLost)
            LetGo();
        else if (e.Device != activePointerId)
            return;
        else if (e.Kind == InputKind.PointerMoved)
            Dragged(e.Value, e.Movement);
        else if (e is { Kind: InputKind.PointerUp, Code: (int)PointerButton.Left } or { Kind: InputKind.PointerGone })
            LetGo();
    }

    void Press(InputEvent e)
    {
        if (IsHeld || !Rect.BlocksPointer || !Area.Contains(e.Value) || !CanBegin || !IsMeant(e.Value))
            return;
        activePointerId = e.Device;
        Begun(e.Value);
    }

    protected void LetGo() => activePointerId = NoPointer;

    /// <summary>Whether a press is meant for this control, and not for a widget on it or above it.</summary>
    protected virtual bool IsMeant(Vector2 position) =>
        Host.Ui.Pointers.Reaches(Rect, position) || Host.Ui.Pointers.Reaches(Area, position);

    protected virtual bool CanBegin => true;
    protected virtual void Begun(Vector2 position) { }
    protected virtual void Dragged(Vector2 position, Vector2 movement) { }
}
