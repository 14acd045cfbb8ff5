using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

public enum InputDeviceKind
{
    Keyboard, Mouse, Touch, Gamepad,
}

/// <summary>
/// The state of keys, pointers and gamepads. Native devices, tests and recordings all report <see cref="InputEvent"/>s, which are
/// applied in order at the start of a frame.
/// </summary>
public sealed class InputSystem
{
    readonly List<InputEvent> waiting = [];
    readonly List<InputEvent> current = [];
    readonly bool[] keys = new bool[Enum.GetValues<Key>().Length];
    readonly List<Gamepad> gamepads = [new Gamepad(SoftwareGamepad, isSoftware: true)];
    readonly List<Pointer> pointers = [new Pointer(InputEvent.Mouse)];
    bool wasUsed;

    public const int SoftwareGamepad = -1;

    /// <summary>The devices of the native window, or null without a window.</summary>
    public IInputDevices? Devices { get; set; }

    /// <summary>All gamepads, including those whose values the game sets itself.</summary>
    public ReadOnlySpan<Gamepad> Gamepads => CollectionsMarshal.AsSpan(gamepads);
    public IReadOnlyList<Pointer> Pointers => pointers;

    /// <summary>The gamepad that the touch areas on the screen move.</summary>
    public Gamepad Software => gamepads[0];
    public Pointer Mouse => pointers[0];

    /// <summary>The steps of the mouse wheel in this frame.</summary>
    public Vector2 Scrolled { get; private set; }

    /// <summary>
    /// The kind of device that the player used last, which decides what key hints show. Code that posts events of one device in place of
    /// another has to set it back.
    /// </summary>
    public InputDeviceKind LastUsed { get; set; }

    /// <summary>
    /// Whether the player steers with sticks, either of a gamepad or on the touch screen. Before the
    /// first input, a connected gamepad counts.
    /// </summary>
    public bool IsOnSticks => LastUsed is InputDeviceKind.Gamepad or InputDeviceKind.Touch || !wasUsed && HasPlayersGamepad;

    /// <summary>Whether the player has connected a gamepad.</summary>
    public bool HasPlayersGamepad => gamepads.Exists(static gamepad => gamepad.IsPlayers);

    /// <summary>The events since the last frame.</summary>
    public ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(current);

    /// <summary>Raised for each event, after it has been applied.</summary>
    public event Action<InputEvent>? Happened;

    /// <summary>Raised once a frame with its real seconds, after all events have been applied.</summary>
    public event Action<float>? Updated;

    public bool IsDown(Key key) => keys[(int)key];

    /// <summary>Whether the key was pressed in this frame.</summary>
    public bool WentDown(Key key) => Has(InputKind.KeyDown, (int)key);
    public bool WentUp(Key key) => Has(InputKind.KeyUp, (int)key);
    public bool WentDown(PointerButton button) => Has(InputKind.PointerDown, (int)button);
    public bool WentUp(PointerButton button) => Has(InputKind.PointerUp, (int)button);
    public bool WentDown(GamepadButton button) => Has(InputKind.GamepadButtonDown, (int)button);
    public bool WentUp(GamepadButton button) => Has(InputKind.GamepadButtonUp, (int)button);

    bool Has(InputKind kind, int code)
    {
        foreach (var e in current)
            if (e.Kind == kind && e.Code == code)
                return true;
        return false;
    }

    /// <summary>Adds an event, which is applied at the start of the next frame.</summary>
    public void Post(InputEvent e) => waiting.Add(e);

    internal void BeginFrame(float seconds)
    {
        foreach (var pointer in pointers)
            pointer.Movement = default;
        Scrolled = default;
        Devices?.Read(waiting);
        current.Clear();
        current.AddRange(waiting);
        waiting.Clear();
        foreach (var e in current)
        {
            Apply(e);
            Tell(Happened, e);
        }
        Tell(Updated, seconds);
    }

    /// <summary>Logs an error in code that reacts to input, so that it doesn't stop the frame.</summary>
    static void Tell<T>(Action<T>? listeners, T what)
    {
        try
        {
            listeners?.Invoke(what);
        }
        catch (Exception e)
        {
            Log.Error($"Input '{what}' failed: {e}");
        }
    }

    void Apply(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.KeyDown or InputKind.KeyUp:
                keys[e.Code] = e.Kind == InputKind.KeyDown;
                Use(InputDeviceKind.Keyboard);
                break;
            case InputKind.Typed:
                break;
            case InputKind.PointerMoved or InputKind.PointerDown or InputKind.PointerUp or InputKind.PointerGone:
                ApplyPointer(e);
                break;
            case InputKind.Scrolled:
                Scrolled += e.Value;
                break;
            case InputKind.FocusLost:
                ReleaseAll();
                break;
            default:
                ApplyGamepad(e);
                break;
        }
    }

    void ApplyPointer(in InputEvent e)
    {
        var pointer = PointerOf(e.Device);
        pointer.IsPresent = e.Kind != InputKind.PointerGone && (e.Kind != InputKind.PointerUp || e.Device == InputEvent.Mouse);
        if (e.Kind == InputKind.PointerGone)
        {
            if (e.Device != InputEvent.Mouse)
                pointer.Release();
            return;
        }
        pointer.Position = e.Value;
        pointer.Movement += e.Movement;
        if (e.Kind == InputKind.PointerMoved)
            return;
        pointer.Set((PointerButton)e.Code, e.Kind == InputKind.PointerDown);
        Use(e.Device == InputEvent.Mouse ? InputDeviceKind.Mouse : InputDeviceKind.Touch);
    }

    void Use(InputDeviceKind device)
    {
        LastUsed = device;
        wasUsed = true;
    }

    Pointer PointerOf(int id)
    {
        foreach (var pointer in pointers)
            if (pointer.Id == id)
                return pointer;
        pointers.Add(new Pointer(id));
        return pointers[^1];
    }

    void ApplyGamepad(in InputEvent e)
    {
        var gamepad = FindGamepad(e.Device);
        if (e.Kind == InputKind.GamepadRemoved)
        {
            if (gamepad is { IsSoftware: false })
                gamepads.Remove(gamepad);
            return;
        }
        if (gamepad is null)
            gamepads.Add(gamepad = new Gamepad(e.Device));
        if (e.Kind == InputKind.GamepadAxis)
            gamepad.Set((GamepadAxis)e.Code, e.Value.X);
        else if (e.Kind != InputKind.GamepadAdded)
            gamepad.Set((GamepadButton)e.Code, e.Kind == InputKind.GamepadButtonDown);
        if (gamepad.IsPlayers && (e.Kind == InputKind.GamepadButtonDown || e.Kind == InputKind.GamepadAxis && MathF.Abs(e.Value.X) > 0.5f))
            Use(InputDeviceKind.Gamepad);
    }

    Gamepad? FindGamepad(int number)
    {
        foreach (var gamepad in gamepads)
            if (gamepad.Number == number)
                return gamepad;
        return null;
    }

    void ReleaseAll()
    {
        Array.Clear(keys);
        foreach (var gamepad in gamepads)
            gamepad.Release();
        foreach (var pointer in pointers)
            pointer.Release();
    }
}
