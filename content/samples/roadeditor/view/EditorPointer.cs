namespace Streethaul.Content.Samples;

/// <summary>
/// Turns the movements of the mouse into clicks and drags of the selected tool, and passes the keys to it. Clicks on buttons and panels
/// don't reach the tool.
/// </summary>
sealed class EditorPointer(RoadEditor editor, EditorView view)
{
    const float DragThreshold = 6; // pixels; a shorter movement is still a click

    /// <summary>Distance in pixels within which the pointer touches something.</summary>
    const float PointerReach = 12;

    const string LeaveWarning = "Press Esc again to leave. Your roads are kept.";

    PointerPlace? pressed;
    Vector2 pressedAt;

    /// <summary>
    /// Whether the user was typing into a field at the end of the last frame. Then the key that ends the typing does nothing else, except
    /// that Ctrl+Z also undoes a step.
    /// </summary>
    bool wasTyping;

    /// <summary>Whether the left mouse button is held, on the ground or on a panel.</summary>
    public bool IsHeld => Input.Mouse.IsDown();

    InputSystem Input => view.Host.Input;
    UiRoot Ui => view.Host.Ui;
    bool Adds => IsHeldWith(editor.Network.Config.ActionKey) || IsHeldWith(Key.RightShift);
    bool Control => IsHeldWith(Key.LeftControl) || IsHeldWith(Key.RightControl);

    /// <summary>Returns true also if the key was released within this frame.</summary>
    bool IsHeldWith(Key key) => Input.IsDown(key) || Input.WentDown(key);

    public void Follow()
    {
        if (!editor.Try(FollowMouse) || !editor.Try(FollowKeys))
            pressed = null;
        wasTyping = Ui.Focus.Edited is not null;
    }

    // ---- the mouse ----

    void FollowMouse()
    {
        var place = Input.Mouse.Position;
        var isOverWidget = Ui.Pointers.Catches(place);
        var at = PlaceAt(place);
        if (!IsHeld && !Input.WentUp(PointerButton.Left))
            pressed = null; // another window was opened meanwhile
        if (Input.WentDown(PointerButton.Left) && !isOverWidget)
        {
            pressed = at;
            pressedAt = place;
        }
        if (pressed is { } start && !editor.IsDragging && Vector2.Distance(place, pressedAt) > DragThreshold)
        {
            editor.BeginDrag(start);
            pressed = null;
        }
        if (editor.IsDragging && at is { } now)
            editor.Tool.DragTo(now);
        if (Input.WentUp(PointerButton.Left))
            EndPress(at);
        else if (!editor.IsDragging && !isOverWidget && at is { } hovered)
            editor.Tool.Hover(hovered);
    }

    void EndPress(PointerPlace? at)
    {
        if (editor.IsDragging)
            editor.EndDrag();
        else if (pressed is not null && at is { } clicked)
            editor.Tool.Click(clicked);
        pressed = null;
    }

    PointerPlace? PlaceAt(Vector2 pixel)
    {
        if (view.GroundAt(pixel) is not { } ground)
            return null;
        var beside = view.GroundAt(pixel + new Vector2(PointerReach, 0)) ?? ground;
        var sight = view.Camera.ScreenRay(pixel).Direction;
        return new(
            ground,
            Vector3.Distance(ground, beside),
            Adds,
            Vector2.Distance(pixel, pressedAt) > DragThreshold,
            Slant: sight.OnGround() / sight.Y);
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
                case var _ when wasTyping || editor.IsDragging:
                    break;
                case Key.Delete or Key.Backspace:
                    editor.Tool.Delete();
                    break;
                case var key:
                    editor.Tool.KeyDown(key);
                    break;
            }
        }
    }

    void Undo()
    {
        if (wasTyping)
            Ui.Focus.Set(null); // enters the number, so that it is undone, as by the button
        if (editor.IsDragging)
            editor.Restore();
        else
            editor.Undo();
    }

    /// <summary>
    /// Called for Escape. It cancels a running drag, or deselects. If there is nothing to do, it warns, because many press Escape once more
    /// than they need to. It returns false for another press while the warning is shown: then Escape leaves the scene.
    /// </summary>
    public bool Escape()
    {
        if (editor.IsDragging)
        {
            editor.Restore();
            return true;
        }
        if (wasTyping || editor.Tool.Deselect())
            return true;
        var isWarned = editor.News == LeaveWarning;
        editor.Say(LeaveWarning);
        return !isWarned;
    }
}
