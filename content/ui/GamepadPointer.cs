namespace Streethaul.Content.Samples;

/// <summary>Gives a gamepad a mouse: a stick moves it, A clicks, B is Escape. Its arrow shows while the gamepad is in use.</summary>
sealed class GamepadPointer : SceneComponent
{
    const float Speed = 700; // canvas units a second
    const float DeadZone = 0.15f;

    Image arrow = null!;
    Vector2 place;
    bool isInUse;

    /// <summary>Before all that look for a click.</summary>
    public override int Order => -20;

    protected override void Wake()
    {
        var o = Object.Scene.Create("Pointer");
        o.Add<RectTransform>(r => r.RootLayer = 30).Place(Anchor.BottomLeft, 0, 0, 30, 30);
        o.Get<RectTransform>()!.Pivot = Anchor.Middle;
        arrow = o.Add<Image>(i => (i.Sprite, i.Color, i.CatchesPointer) = (Sprite.OfIcon(Icons.Cross), Look.Accent, false));
        o.SetActive(false);
    }

    protected override void EachFrame()
    {
        var stick = Vector2.Zero;
        foreach (var gamepad in Host.Input.Gamepads)
            if (!gamepad.IsSoftware && gamepad.LeftStick.Length() > MathF.Max(DeadZone, stick.Length())) stick = gamepad.LeftStick;
        if (stick != Vector2.Zero) Move(stick);
        else if (Host.Input.Mouse.Movement != Vector2.Zero && isInUse && Host.Input.Mouse.Position != place) Show(false);
        foreach (var e in Host.Input.Events.ToArray()) Follow(e);
        if (isInUse) Host.Input.LastUsed = InputDeviceKind.Gamepad; // its clicks look like those of a mouse
    }

    void Move(Vector2 stick)
    {
        var canvas = Host.Ui.CanvasSize * Host.Ui.Scale;
        if (!isInUse) place = canvas / 2;
        Show(true);
        var way = stick * (Speed * Host.Ui.Scale * Host.Time.UnscaledDelta);
        place = Vector2.Clamp(place + way, Vector2.Zero, canvas);
        Host.Input.Post(InputEvent.PointerMoved(place, way));
        arrow.Rect.AnchoredPosition = place / Host.Ui.Scale;
    }

    void Show(bool isShown)
    {
        isInUse = isShown;
        arrow.Object.SetActive(isShown);
    }

    void Follow(InputEvent e)
    {
        if (e.Kind is not (InputKind.GamepadButtonDown or InputKind.GamepadButtonUp)) return;
        var isDown = e.Kind == InputKind.GamepadButtonDown;
        if ((GamepadButton)e.Code == GamepadButton.South && isInUse) Host.Input.Post(isDown ? InputEvent.PointerDown(place) : InputEvent.PointerUp(place));
        if ((GamepadButton)e.Code == GamepadButton.East) Host.Input.Post(isDown ? InputEvent.KeyDown(Key.Escape) : InputEvent.KeyUp(Key.Escape));
    }
}
