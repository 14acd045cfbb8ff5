using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The mouse or one finger.</summary>
public sealed class Pointer(int id)
{
    int held;

    /// <summary>0 for the mouse, 1 and up for fingers.</summary>
    public int Id => id;

    /// <summary>The position in pixels, counted from the window's lower left corner.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The movement in this frame, in pixels.</summary>
    public Vector2 Movement { get; internal set; }

    /// <summary>Whether the mouse is in the window, or the finger on the screen.</summary>
    public bool IsPresent { get; internal set; }

    public bool IsDown(PointerButton button = PointerButton.Left) => (held & 1 << (int)button) != 0;

    internal void Set(PointerButton button, bool down) =>
        held = down ? held | 1 << (int)button : held & ~(1 << (int)button);

    internal void Release() => held = 0;
}
