using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Makes the whole interface usable by keys and gamepad: arrows move the focus to the nearest widget in their direction, Enter presses the
/// focused widget, and a shortcut presses its widget if a click could do so too.
/// </summary>
public sealed class UiFocus
{
    /// <summary>An arrow key that is held down counts again after this many seconds.</summary>
    const float FirstRepeat = 0.4f;

    /// <summary>From the second time on, it counts again after this many seconds.</summary>
    const float NextRepeats = 0.12f;

    /// <summary>A stick counts as an arrow key when it is moved farther than this. 1 is the farthest.</summary>
    const float StickThreshold = 0.5f;

    readonly Host host;
    readonly UiPainter painter;
    readonly UiPointers pointers;
    readonly List<Selectable> reachable = [];
    Selectable? awaited;
    NumberField? edited;
    Vector2 held;

    /// <summary>The arrows that were pressed since the last frame, in their order.</summary>
    readonly List<Vector2> pressed = [];
    float untilRepeat;

    internal UiFocus(Host host, UiPainter painter, UiPointers pointers)
    {
        this.host = host;
        this.painter = painter;
        this.pointers = pointers;
        host.Input.Happened += HandleEvent;
        host.Input.Updated += Update;
    }

    public Selectable? Current { get; private set; }

    /// <summary>Set while arrow keys and sticks steer the truck or the camera. Then only the D-pad and Tab move the focus.</summary>
    public bool ArrowsSteer { get; set; }

    /// <summary>Whether the focus frame is drawn. It is hidden from players who use the mouse or touch.</summary>
    public bool IsShown => host.Input.LastUsed is InputDeviceKind.Keyboard or InputDeviceKind.Gamepad;

    /// <summary>The field in which the player types, or null.</summary>
    public NumberField? Edited
    {
        get => edited;
        internal set
        {
            var old = edited;
            edited = value;
            if (host.Input.Devices is { } devices)
                devices.TakesText = value is not null;
            old?.EndTyping();
        }
    }

    public void Set(Selectable? widget)
    {
        if (edited is not null && widget != edited)
            Edited = null;
        Current = widget;
        if (widget is not null)
            widget.Object.GetInParents<ScrollList>()?.Show(widget.Rect);
    }

    /// <summary>The widget that was pressed last, by any device. It has usually opened the screen that is shown now.</summary>
    public Selectable? LastPressed { get; internal set; }

    /// <summary>
    /// The next time no widget has the focus, this one gets it instead of the screen's first widget, provided that it can be used then.
    /// </summary>
    public void ReturnTo(Selectable? widget) => awaited = widget is { IsNavigable: true } ? widget : null;

    void HandleEvent(InputEvent e)
    {
        if (e.Kind == InputKind.Typed)
            edited?.Type((char)e.Code);
        else if (e.Kind == InputKind.KeyDown && edited is not null)
            edited.HandleKey((Key)e.Code);
        else if (e.Kind == InputKind.KeyDown)
            HandleKey((Key)e.Code);
        else if (e.Kind == InputKind.GamepadButtonDown)
            HandleButton((GamepadButton)e.Code);
        if (e.Kind is InputKind.KeyDown or InputKind.KeyUp or InputKind.GamepadButtonDown or InputKind.GamepadButtonUp)
            NoteDirection();
    }

    /// <summary>
    /// Called not only in each frame, but for every event of a key or button. So an arrow counts even if it is pressed and released between
    /// two frames.
    /// </summary>
    void NoteDirection()
    {
        var direction = Direction();
        if (direction != held && direction != default)
            pressed.Add(direction);
        held = direction;
    }

    void HandleKey(Key key)
    {
        if (PressShortcut(w => w.ShortcutKey != Key.None && w.ShortcutKey == key || w.GoesBack && key == Key.Escape))
            return;
        if (key == Key.Enter)
            PressCurrent();
        else if (key == Key.Tab)
            MoveToNext(host.Input.IsDown(Key.LeftShift) || host.Input.IsDown(Key.RightShift) ? -1 : 1);
    }

    void HandleButton(GamepadButton button)
    {
        if (PressShortcut(w => w.ShortcutButton == button || w.GoesBack && button == GamepadButton.East))
            return;
        if (button == GamepadButton.South)
            PressCurrent();
    }

    bool PressShortcut(Predicate<Selectable> has)
    {
        for (var i = painter.Shown.Count - 1; i >= 0; i--)
        {
            if (painter.Shown[i].Rect.Widget is not { } widget || !has(widget) || !IsClickable(widget))
                continue;
            var needsFocus = widget.GoesBackOnlyWithFocus && Current != widget;
            // If the focus stayed behind, Enter would go back to the tab that was left by the shortcut.
            if (widget.IsNavigable)
                Set(widget);
            if (!needsFocus)
                widget.PressByPlayer();
            return true;
        }
        return false;
    }

    void PressCurrent()
    {
        EnsureFocus();
        if (Current is not null)
            Current.PressByPlayer();
    }

    void Update(float seconds)
    {
        EnsureFocus();
        NoteDirection();
        if (pressed.Count > 0)
        {
            untilRepeat = FirstRepeat;
            foreach (var direction in pressed)
                Move(direction, mayWrap: true);
            pressed.Clear();
            return;
        }
        if (held == default)
            return;
        untilRepeat -= seconds;
        if (untilRepeat > 0)
            return;
        untilRepeat += NextRepeats;
        Move(held, mayWrap: false);
    }

    /// <summary>If no widget that can be used has the focus, moves it to the awaited widget or the screen's first one.</summary>
    void EnsureFocus()
    {
        if (Current is not null && IsClickable(Current))
            return;
        Current = awaited is not null && IsClickable(awaited) ? awaited : null;
        for (var i = painter.Shown.Count - 1; i >= 0 && Current is null; i--)
            if (painter.Shown[i].Rect.Widget is { HasFirstFocus: true } widget && IsClickable(widget))
                Current = widget;
        if (Current is not null)
            awaited = null;
    }

    Vector2 Direction()
    {
        var input = host.Input;
        var direction = ArrowsSteer ? Vector2.Zero : new Vector2(
            (input.IsDown(Key.Right) ? 1 : 0) - (input.IsDown(Key.Left) ? 1 : 0),
            (input.IsDown(Key.Up) ? 1 : 0) - (input.IsDown(Key.Down) ? 1 : 0));
        foreach (var gamepad in input.Gamepads)
        {
            if (gamepad.IsSoftware)
                continue;
            direction += new Vector2((gamepad.IsDown(GamepadButton.DpadRight) ? 1 : 0) - (gamepad.IsDown(GamepadButton.DpadLeft) ? 1 : 0),
                (gamepad.IsDown(GamepadButton.DpadUp) ? 1 : 0) - (gamepad.IsDown(GamepadButton.DpadDown) ? 1 : 0));
            if (ArrowsSteer)
                continue;
            var stick = gamepad.LeftStick;
            if (MathF.Abs(stick.X) > StickThreshold && MathF.Abs(stick.X) >= MathF.Abs(stick.Y))
                direction.X += MathF.Sign(stick.X);
            else if (MathF.Abs(stick.Y) > StickThreshold)
                direction.Y += MathF.Sign(stick.Y);
        }
        return direction.Y != 0 ? new Vector2(0, MathF.Sign(direction.Y)) : new Vector2(MathF.Sign(direction.X), 0);
    }

    /// <param name="mayWrap">
    /// Whether the focus goes on at the opposite end of its row or column. An arrow that is held down stops at the end instead.
    /// </param>
    void Move(Vector2 direction, bool mayWrap)
    {
        if (Current?.TakeStep(direction) == true)
            return;
        FindReachable();
        if (Current is null)
        {
            if (reachable.Count > 0)
                Set(reachable[0]);
            return;
        }
        var next = Cheapest(widget => FocusDistance.Between(Current.Rect, widget.Rect, direction))
            ?? (mayWrap ? Cheapest(widget => FocusDistance.Around(Current.Rect, widget.Rect, direction)) : null);
        if (next is not null)
            Set(ChosenOf(next));
    }

    Selectable? Cheapest(Func<Selectable, float> costOf)
    {
        Selectable? best = null;
        var least = float.PositiveInfinity;
        foreach (var widget in reachable)
        {
            var cost = widget == Current ? float.PositiveInfinity : costOf(widget);
            if (cost >= least)
                continue;
            best = widget;
            least = cost;
        }
        return best;
    }

    /// <summary>
    /// Whoever comes to a group of toggles from outside gets to the one that is on, such as the row whose settings he has just changed.
    /// </summary>
    Selectable ChosenOf(Selectable widget) =>
        widget is Toggle { Group: { Chosen: { } chosen } group } && (Current as Toggle)?.Group != group && reachable.Contains(chosen)
            ? chosen
            : widget;

    /// <summary>Moves the focus to the next or the previous widget in the order in which they are drawn.</summary>
    void MoveToNext(int step)
    {
        FindReachable();
        if (reachable.Count == 0)
            return;
        var at = Current is null ? -1 : reachable.IndexOf(Current);
        Set(reachable[at < 0 ? 0 : (at + step + reachable.Count) % reachable.Count]);
    }

    void FindReachable()
    {
        reachable.Clear();
        for (var i = 0; i < painter.Shown.Count; i++)
            if (painter.Shown[i].Rect.Widget is { IsNavigable: true } widget && !reachable.Contains(widget) && IsClickable(widget))
                reachable.Add(widget);
    }

    /// <summary>
    /// Whether the widget is enabled and nothing covers its middle. A row that is scrolled out of view
    /// counts too, since the focus scrolls to it.
    /// </summary>
    bool IsClickable(Selectable widget)
    {
        if (!widget.CanUse)
            return false;
        var middle = Vector2.Transform(widget.Rect.Corner + widget.Rect.Size / 2, widget.Rect.ToPixels);
        var list = widget.Object.GetInParents<ScrollList>();
        if (list is not null && !list.Rect.Contains(middle))
            middle = Vector2.Transform(list.Rect.Corner + list.Rect.Size / 2, list.Rect.ToPixels);
        else
            list = null;
        for (var o = pointers.Topmost(middle)?.Object; o is not null; o = o.Transform.Parent?.Object)
            if (o == widget.Object || list is not null && o == list.Object)
                return true;
        return false;
    }
}
