using System.Numerics;

namespace Streethaul.Engine;

/// <summary>One gamepad, real or written by the game itself; both stand in one list.</summary>
public sealed class Gamepad(int number, bool isSoftware = false)
{
    readonly float[] axes = new float[Enum.GetValues<GamepadAxis>().Length];
    readonly bool[] buttons = new bool[Enum.GetValues<GamepadButton>().Length];

    public int Number => number;

    /// <summary>Whether the player holds this gamepad. Those that the game moves itself have numbers below 0.</summary>
    public bool IsPlayers => number >= 0;

    /// <summary>True for the one whose sticks the touch areas move.</summary>
    public bool IsSoftware => isSoftware;

    public float this[GamepadAxis axis] => axes[(int)axis];
    public bool IsDown(GamepadButton button) => buttons[(int)button];

    public Vector2 LeftStick
    {
        get => new(this[GamepadAxis.LeftX], this[GamepadAxis.LeftY]);
        set
        {
            axes[(int)GamepadAxis.LeftX] = value.X;
            axes[(int)GamepadAxis.LeftY] = value.Y;
        }
    }

    public Vector2 RightStick
    {
        get => new(this[GamepadAxis.RightX], this[GamepadAxis.RightY]);
        set
        {
            axes[(int)GamepadAxis.RightX] = value.X;
            axes[(int)GamepadAxis.RightY] = value.Y;
        }
    }

    internal void Set(GamepadAxis axis, float value) => axes[(int)axis] = float.IsFinite(value) ? Math.Clamp(value, -1, 1) : 0;
    internal void Set(GamepadButton button, bool down) => buttons[(int)button] = down;

    internal void Release()
    {
        Array.Clear(axes);
        Array.Clear(buttons);
    }
}
