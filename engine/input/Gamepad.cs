using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The state of one gamepad. It is either a real one, or one whose values the game sets itself.</summary>
public sealed class Gamepad(int number, bool isSoftware = false)
{
    readonly float[] axes = new float[Enum.GetValues<GamepadAxis>().Length];
    readonly bool[] buttons = new bool[Enum.GetValues<GamepadButton>().Length];

    public int Number => number;

    /// <summary>Whether it is a real gamepad. Those of the game have numbers below 0.</summary>
    public bool IsPlayers => number >= 0;

    /// <summary>Whether the touch areas on the screen move its sticks.</summary>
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
