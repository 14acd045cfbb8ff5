/*
 * Turns a tap, a key or a stick movement into input events for the host and steps the game so that
 * it reacts. Press and release are posted in separate steps of 0.02 seconds, so a tap or hit moves
 * game time on by 0.04 seconds. PushStick alone does not step; its caller does.
 */
using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>Presses keys and points of the screen like a person, and never calls a widget directly.</summary>
static class Taps
{
    public static Vector2 Middle(this RectTransform rect) => Vector2.Transform(rect.Corner + rect.Size / 2, rect.ToPixels);

    public static void Tap(this Host host, UiComponent widget) => host.Tap(widget.Rect.Middle());

    public static void Tap(this Host host, Vector2 at)
    {
        host.Input.Post(InputEvent.PointerMoved(at, Vector2.Zero));
        host.Input.Post(InputEvent.PointerDown(at));
        host.Step(0.02f);
        host.Input.Post(InputEvent.PointerUp(at));
        host.Step(0.02f);
    }

    public static void Hit(this Host host, Key key)
    {
        host.Input.Post(InputEvent.KeyDown(key));
        host.Step(0.02f);
        host.Input.Post(InputEvent.KeyUp(key));
        host.Step(0.02f);
    }

    public static void Hit(this Host host, GamepadButton button)
    {
        host.Input.Post(InputEvent.ButtonDown(1, button));
        host.Step(0.02f);
        host.Input.Post(InputEvent.ButtonUp(1, button));
        host.Step(0.02f);
    }

    /// <summary>Moves the gamepad's pointer to this point, and slows down near it like a person.</summary>
    public static void PointWithStick(this Host host, Vector2 at)
    {
        // Gives up after 400 steps, which are 8 seconds of game time, and is content within 3
        // pixels of the target.
        for (var i = 0; i < 400 && Vector2.Distance(host.Input.Mouse.Position, at) > 3; i++)
        {
            var offset = at - host.Input.Mouse.Position;
            // Beyond 40 pixels the stick is fully pushed; at 20 pixels it is pushed halfway. The
            // minimum also prevents a division by zero.
            host.PushStick(offset / Math.Max(offset.Length(), 40));
            host.Step(0.02f);
        }
        host.PushStick(Vector2.Zero);
    }

    public static void PushStick(this Host host, Vector2 to)
    {
        host.Input.Post(InputEvent.Axis(1, GamepadAxis.LeftX, to.X));
        host.Input.Post(InputEvent.Axis(1, GamepadAxis.LeftY, to.Y));
    }
}
