namespace Streethaul.Content;

/// <summary>
/// Lets a gamepad act as a mouse: a stick moves the pointer, A clicks, B is Escape. The pointer is shown while the gamepad is used.
/// </summary>
sealed class GamepadPointer : SceneComponent
{
    const float Speed = 700; // canvas units a second
    const float DeadZone = 0.15f;

    RectTransform mark = null!;
    Vector2 place;
    bool isInUse;

    /// <summary>
    /// Whether the pointer stays in the middle of the picture, for scenes in which the sticks fly the camera. The player then aims by
    /// turning the camera, and B does nothing.
    /// </summary>
    public bool StaysInMiddle;

    /// <summary>Runs before all components that react to clicks.</summary>
    public override int Order => -20;

    Vector2 Canvas => Host.Ui.CanvasSize * Host.Ui.Scale;

    protected override void Wake()
    {
        var o = Object.Scene.Create("Pointer");
        o.Add<RectTransform>(r => r.RootLayer = 30).Place(Anchor.BottomLeft, 0, 0, 30, 30);
        mark = o.Get<RectTransform>()!;
        mark.Pivot = Anchor.Middle;
        o.Icon(Icons.Cross, Anchor.Middle, 0, 0, 44, Look.Dark); // a dark edge, so that the mark can be seen on any ground
        o.Icon(Icons.Cross, Anchor.Middle, 0, 0, 34, Look.Accent);
        o.SetActive(false);
    }

    protected override void EachFrame()
    {
        var hasMoved = StaysInMiddle ? StayInMiddle() : FollowStick();
        if (!hasMoved && Host.Input.Mouse.Movement != Vector2.Zero && isInUse && Host.Input.Mouse.Position != place)
            Show(false);
        foreach (var e in Host.Input.Events.ToArray())
            Follow(e);
        if (isInUse)
            Host.Input.LastUsed = InputDeviceKind.Gamepad; // the clicks posted here would count as those of a mouse
    }

    bool FollowStick()
    {
        var stick = Vector2.Zero;
        foreach (var gamepad in Host.Input.Gamepads)
            if (!gamepad.IsSoftware && gamepad.LeftStick.Length() > MathF.Max(DeadZone, stick.Length()))
                stick = gamepad.LeftStick;
        if (stick == Vector2.Zero)
            return false;
        if (!isInUse)
            place = Canvas / 2;
        Show(true);
        var movement = stick * (Speed * Host.Ui.Scale * Host.Time.UnscaledDelta);
        MoveTo(Vector2.Clamp(place + movement, Vector2.Zero, Canvas), movement);
        return true;
    }

    bool StayInMiddle()
    {
        if (!isInUse && Host.Input.LastUsed == InputDeviceKind.Gamepad)
            Show(true);
        if (!isInUse || place == Canvas / 2)
            return false;
        MoveTo(Canvas / 2, Vector2.Zero);
        return true;
    }

    void MoveTo(Vector2 to, Vector2 movement)
    {
        place = to;
        Host.Input.Post(InputEvent.PointerMoved(place, movement));
        mark.AnchoredPosition = place / Host.Ui.Scale;
    }

    void Show(bool isShown)
    {
        isInUse = isShown;
        mark.Object.SetActive(isShown);
        if (!isShown && StaysInMiddle)
            Host.Input.LastUsed = InputDeviceKind.Mouse;
    }

    void Follow(InputEvent e)
    {
        if (e.Kind is not (InputKind.GamepadButtonDown or InputKind.GamepadButtonUp))
            return;
        var isDown = e.Kind == InputKind.GamepadButtonDown;
        if ((GamepadButton)e.Code == GamepadButton.South && isInUse)
            Host.Input.Post(isDown ? InputEvent.PointerDown(place) : InputEvent.PointerUp(place));
        if ((GamepadButton)e.Code == GamepadButton.East && !StaysInMiddle)
            Host.Input.Post(isDown ? InputEvent.KeyDown(Key.Escape) : InputEvent.KeyUp(Key.Escape));
    }
}
