using System.Numerics;

namespace Streethaul.Ui;

/// <summary>Converts four touch areas to the sticks of the software gamepad: left and right steer, up and down are the pedals.</summary>
public sealed class TouchPedals(InputSystem input)
{
    const float FullDrag = 200;

    static readonly Vector2 neutral = default, leftDirection = new(-0.5f, 0), rightDirection = new(0.5f, 0),
        forwardDirection = new(0, 1), backwardDirection = new(0, -1);

    /// <summary>How fast the steering follows the touch area. At 10 it needs about a tenth of a second.</summary>
    public float turnSpeed = 10;

    /// <summary>The same for the pedals.</summary>
    public float accelerationSpeed = 10;

    public bool xAxisLeftDown, xAxisRightDown, yAxisForwardDown, yAxisBackwardDown;

    /// <summary>
    /// Canvas units by which a held pedal was dragged to the right. This steers, as a mouse has no second finger for the steering areas.
    /// </summary>
    float pedalDrag;

    Vector2 leftStick; // of the gamepad; it steers
    Vector2 rightStick; // it works the pedals
    Gamepad? gamePad;

    /// <summary>
    /// Presses or releases a pedal. A pressed pedal holds the mouse pointer in its place: the pedals
    /// lie at the right edge of the screen, where there is no room to drag to the right.
    /// </summary>
    public void SetPressed(ref bool pedal, bool isDown)
    {
        pedal = isDown;
        pedalDrag = 0;
        if (input.Devices is { } devices)
            devices.HoldsMouse = isDown && input.LastUsed == InputDeviceKind.Mouse;
    }

    /// <summary>Adds to the drag. It ends at full steering, so that dragging back has an effect at once.</summary>
    public void Drag(float units) => pedalDrag = Math.Clamp(pedalDrag + units, -FullDrag, FullDrag);

    public void ProcessAxes(float seconds)
    {
        var steering = xAxisLeftDown == xAxisRightDown
            ? new Vector2(pedalDrag / FullDrag, 0) : xAxisLeftDown ? leftDirection : rightDirection;
        var pedals = yAxisForwardDown == yAxisBackwardDown ? neutral : yAxisForwardDown ? forwardDirection : backwardDirection;
        leftStick = Vector2.Lerp(leftStick, steering, Math.Clamp(seconds * turnSpeed, 0, 1));
        rightStick = Vector2.Lerp(rightStick, pedals, Math.Clamp(seconds * accelerationSpeed, 0, 1));
        MoveSticks();
    }

    /// <summary>Releases everything. Touch areas that are held when they disappear don't report a release.</summary>
    public void ReleaseAll()
    {
        xAxisLeftDown = xAxisRightDown = yAxisBackwardDown = false;
        SetPressed(ref yAxisForwardDown, false);
        leftStick = rightStick = neutral;
        MoveSticks();
    }

    void MoveSticks()
    {
        if (gamePad is null || !input.Gamepads.Contains(gamePad))
            gamePad = FindVirtualGamepad();
        if (gamePad is not null)
        {
            gamePad.LeftStick = leftStick;
            gamePad.RightStick = rightStick;
        }
    }

    Gamepad? FindVirtualGamepad()
    {
        foreach (var device in input.Gamepads)
            if (device.IsSoftware)
                return device;
        return null;
    }
}
