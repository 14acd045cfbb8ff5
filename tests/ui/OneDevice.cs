using System.Numerics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>A player who uses only a mouse, only a keyboard, or only a gamepad.</summary>
sealed class OneDevice(Host host, InputDeviceKind device)
{
    /// <summary>Moves the focus or the pointer to the widget with this device, and presses it.</summary>
    public void Press(string name) => Press(host.FindAll<Selectable>().First(w => w.Object.Name == name && w.CanUse));

    public void Press(Selectable widget)
    {
        if (device == InputDeviceKind.Mouse)
        {
            host.Tap(widget);
            return;
        }
        for (var steps = 0; host.Ui.Focus.Current != widget; steps++)
        {
            Assert.True(steps < 12, $"The focus stays at '{host.Ui.Focus.Current?.Object.Name}' and never reaches '{widget.Object.Name}'.");
            StepTowards(widget);
        }
        Hit(Key.Enter, GamepadButton.South);
    }

    void StepTowards(Selectable target)
    {
        var before = host.Ui.Focus.Current;
        var offset = before is null ? Vector2.UnitY : target.Rect.Middle() - before.Rect.Middle();
        Turn(MathF.Abs(offset.Y) > 30 ? new Vector2(0, offset.Y) : new Vector2(offset.X, 0));
        // If there was nothing more in this direction, the focus went round to the other end.
        if (before is not null && (host.Ui.Focus.Current!.Rect.Middle().Y - before.Rect.Middle().Y) * offset.Y < 0)
            Turn(new Vector2(0, -offset.Y));
        if (host.Ui.Focus.Current == before)
            Turn(new Vector2(offset.X, 0));
    }

    void Turn(Vector2 direction)
    {
        if (direction.Y > 0)
            Hit(Key.Up, GamepadButton.DpadUp);
        else if (direction.Y < 0)
            Hit(Key.Down, GamepadButton.DpadDown);
        else if (direction.X > 0)
            Hit(Key.Right, GamepadButton.DpadRight);
        else
            Hit(Key.Left, GamepadButton.DpadLeft);
    }

    public void Hit(Key key, GamepadButton button)
    {
        if (device == InputDeviceKind.Gamepad)
            host.Hit(button);
        else
            host.Hit(key);
    }
}
