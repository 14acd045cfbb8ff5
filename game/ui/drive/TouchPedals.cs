using System.Numerics;

namespace Streethaul.Ui;

/// <summary>Turns four touch areas into the sticks of the software gamepad: left and right steer, up and down are the pedals.</summary>
public sealed class TouchPedals(InputSystem input)
{
    const float FullDrag = 200;

    static readonly Vector2 neutral = default, leftDirection = new(-0.5f, 0), rightDirection = new(0.5f, 0),
        forwardDirection = new(0, 1), backwardDirection = new(0, -1);

    /// <summary>How fast the sticks follow, per second.</summary>
    public float turnSpeed = 10, accelerationSpeed = 10;

    public bool xAxisLeftDown, xAxisRightDown, yAxisForwardDown, yAxisBackwardDown;

    /// <summary>
    /// Canvas units that a held pedal has been dragged to the right: a mouse has no second finger for the steering areas.
    /// </summary>
    float pedalDrag;

    Vector2 xAxisTargetVector, yAxisTargetVector;
    Gamepad? gamePad;

    /// <summary>The pedals lie at the screen's right edge, where a free mouse would have no room for a right turn.</summary>
    public void Hold(ref bool pedal, bool isDown)
    {
        pedal = isDown;
        pedalDrag = 0;
        if (input.Devices is { } devices)
            devices.HoldsMouse = isDown && input.LastUsed == InputDeviceKind.Mouse;
    }

    /// <summary>Ends at full lock, so that steering back answers at once.</summary>
    public void Drag(float units) => pedalDrag = Math.Clamp(pedalDrag + units, -FullDrag, FullDrag);

    public void ProcessAxes(float seconds)
    {
        var steering = xAxisLeftDown == xAxisRightDown
            ? new Vector2(pedalDrag / FullDrag, 0) : xAxisLeftDown ? leftDirection : rightDirection;
        var pedals = yAxisForwardDown == yAxisBackwardDown ? neutral : yAxisForwardDown ? forwardDirection : backwardDirection;
        xAxisTargetVector = Vector2.Lerp(xAxisTargetVector, steering, Math.Clamp(seconds * turnSpeed, 0, 1));
        yAxisTargetVector = Vector2.Lerp(yAxisTargetVector, pedals, Math.Clamp(seconds * accelerationSpeed, 0, 1));
        Send();
    }

    /// <summary>What is held when the areas disappear gets no release of its own.</summary>
    public void LetGo()
    {
        xAxisLeftDown = xAxisRightDown = yAxisBackwardDown = false;
        Hold(ref yAxisForwardDown, false);
        xAxisTargetVector = yAxisTargetVector = neutral;
        Send();
    }

    void Send()
    {
        if (gamePad is null || !input.Gamepads.Contains(gamePad))
            gamePad = FindVirtualGamepad();
        if (gamePad is not null)
        {
            gamePad.LeftStick = xAxisTargetVector;
            gamePad.RightStick = yAxisTargetVector;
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
