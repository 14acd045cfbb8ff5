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
    public float pedalDrag;

    Vector2 xAxisTargetVector, yAxisTargetVector;
    Gamepad? gamePad;

    public void ProcessAxes(float seconds)
    {
        var steering = xAxisLeftDown == xAxisRightDown
            ? new Vector2(Math.Clamp(pedalDrag / FullDrag, -1, 1), 0) : xAxisLeftDown ? leftDirection : rightDirection;
        var pedals = yAxisForwardDown == yAxisBackwardDown ? neutral : yAxisForwardDown ? forwardDirection : backwardDirection;
        xAxisTargetVector = Vector2.Lerp(xAxisTargetVector, steering, Math.Clamp(seconds * turnSpeed, 0, 1));
        yAxisTargetVector = Vector2.Lerp(yAxisTargetVector, pedals, Math.Clamp(seconds * accelerationSpeed, 0, 1));
        Send();
    }

    /// <summary>What is held when the areas disappear gets no release of its own.</summary>
    public void LetGo()
    {
        xAxisLeftDown = xAxisRightDown = yAxisForwardDown = yAxisBackwardDown = false;
        xAxisTargetVector = yAxisTargetVector = neutral;
        pedalDrag = 0;
        Send();
    }

    void Send()
    {
        if (gamePad is null || !input.Gamepads.Contains(gamePad)) gamePad = FindVirtualGamepad();
        if (gamePad is not null) (gamePad.LeftStick, gamePad.RightStick) = (xAxisTargetVector, yAxisTargetVector);
    }

    Gamepad? FindVirtualGamepad()
    {
        foreach (var device in input.Gamepads)
            if (device.IsSoftware) return device;
        return null;
    }
}
