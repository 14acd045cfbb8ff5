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
        if (e is { Kind: InputKind.PointerDown, Code: (int)PointerButton.Left } && !IsHeld && Area.Contains(e.Value) && CanBegin)
        {
            activePointerId = e.Device;
            Begun(e.Value);
        }
        else if (e.Kind == InputKind.FocusLost)
            LetGo();
        else if (e.Device != activePointerId)
            return;
        else if (e.Kind == InputKind.PointerMoved)
            Dragged(e.Value, e.Movement);
        else if (e.Kind is InputKind.PointerUp or InputKind.PointerGone)
            LetGo();
    }

    protected void LetGo() => activePointerId = NoPointer;

    protected virtual bool CanBegin => true;
    protected virtual void Begun(Vector2 position) { }
    protected virtual void Dragged(Vector2 position, Vector2 movement) { }
}
