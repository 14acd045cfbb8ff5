namespace Streethaul.Content.Samples;

/// <summary>
/// Turns what the mouse does into clicks and drags of the chosen tool, and hands
/// it the keys. What happens on a widget isn't meant for the ground.
/// </summary>
sealed class EditorPointer(RoadEditor editor, EditorView view)
{
    const float DragBegins = 6; // pixels from the press

    /// <summary>Pixels within which something counts as pointed at.</summary>
    const float Near = 12;

    PointerPlace? pressed;
    Vector2 pressedAt;

    public bool IsDragging { get; private set; }

    /// <summary>The left button is held, on the ground or on a widget.</summary>
    public bool IsHeld => Input.Mouse.IsDown();

    InputSystem Input => view.Host.Input;
    UiRoot Ui => view.Host.Ui;
    bool Adds => IsHeldWith(editor.Network.Config.ActionKey) || IsHeldWith(Key.RightShift);
    bool Control => IsHeldWith(Key.LeftControl) || IsHeldWith(Key.RightControl);

    /// <summary>Also if it was let go within this frame.</summary>
    bool IsHeldWith(Key key) => Input.IsDown(key) || Input.WentDown(key);

    public void Follow()
    {
        FollowMouse();
        if (Ui.Focus.Edited is null)
            FollowKeys();
    }

    // ---- the mouse ----

    void FollowMouse()
    {
        var place = Input.Mouse.Position;
        var isOverWidget = Ui.Pointers.Catches(place);
        var at = PlaceAt(place);
        if (Input.WentDown(PointerButton.Left) && !isOverWidget)
        {
            pressed = at;
            pressedAt = place;
        }
        if (pressed is { } start && !IsDragging && Vector2.Distance(place, pressedAt) > DragBegins)
        {
            IsDragging = editor.Tool.BeginDrag(start);
            pressed = null;
        }
        if (IsDragging && at is { } now)
            editor.Tool.DragTo(now);
        if (Input.WentUp(PointerButton.Left))
            LetGo(at);
        else if (!IsDragging && !isOverWidget && at is { } hovered)
            editor.Tool.Hover(hovered);
    }

    void LetGo(PointerPlace? at)
    {
        if (IsDragging)
        {
            IsDragging = false;
            editor.Tool.EndDrag();
            editor.Change();
        }
        else if (pressed is not null && at is { } clicked)
            editor.Tool.Click(clicked);
        pressed = null;
    }

    PointerPlace? PlaceAt(Vector2 pixel)
    {
        if (view.GroundAt(pixel) is not { } ground)
            return null;
        var beside = view.GroundAt(pixel + new Vector2(Near, 0)) ?? ground;
        return new(ground, Vector3.Distance(ground, beside), Adds);
    }

    // ---- the keys ----

    void FollowKeys()
    {
        foreach (var e in Input.Events.ToArray())
        {
            if (e.Kind != InputKind.KeyDown)
                continue;
            switch ((Key)e.Code)
            {
                case Key.Z when Control:
                    Undo();
                    break;
                case Key.Delete or Key.Backspace:
                    editor.Tool.Delete();
                    break;
                case var key when !IsDragging:
                    editor.Tool.KeyDown(key);
                    break;
            }
        }
    }

    void Undo()
    {
        if (IsDragging)
            TakeBackDrag();
        else
            editor.Undo();
    }

    void TakeBackDrag()
    {
        IsDragging = false;
        editor.TakeBackDrag();
    }

    /// <summary>At Escape: takes back a running drag, or else lets go. False if Escape should leave the scene.</summary>
    public bool Escape()
    {
        if (IsDragging)
        {
            TakeBackDrag();
            return true;
        }
        return editor.Tool.LetGo();
    }
}
