using System.Numerics;

namespace Streethaul.Driving;

/// <summary>A steering wheel on the screen that the player turns with a finger.</summary>
public sealed class SteeringWheel : TouchControl
{
    /// <summary>Degrees from lock to lock, so the wheel turns by half of this to each side.</summary>
    public float maxSteerAngle = 270;

    /// <summary>Degrees per second with which a released wheel returns to its centre.</summary>
    public float releaseSpeed = 300;
    public float rotationSpeedScaler = 0.3f;

    /// <summary>-1 is fully left, 1 is fully right.</summary>
    public float steerNormalized;

    WheelArea? area;
    float wheelAngle, centerAngle, startAngle;

    /// <summary>True while no finger holds the wheel or the area around it.</summary>
    internal bool IsFree => !IsHeld && area is not { IsHeld: true };

    protected override bool CanBegin => IsFree;
    protected override void Begun(Vector2 position) => Grab(position, null);
    protected override void Dragged(Vector2 position, Vector2 movement) => Turn(position);

    internal void Grab(Vector2 position, WheelArea? byArea)
    {
        centerAngle = AngleOf(position);
        startAngle = wheelAngle;
        area = byArea;
    }

    internal void Turn(Vector2 position)
    {
        var difference = (centerAngle - AngleOf(position)) % 360;
        if (difference < 0)
            difference += 360;
        if (difference > 180)
            difference -= 360;
        Set(Math.Clamp(startAngle + rotationSpeedScaler * difference, -maxSteerAngle / 2, maxSteerAngle / 2));
    }

    /// <summary>
    /// The angle of a point around the wheel's centre, in degrees counter-clockwise. It doesn't depend on how far the wheel is turned.
    /// </summary>
    float AngleOf(Vector2 position)
    {
        var p = position - Rect.PixelPosition;
        return Rotations.Degrees(MathF.Atan2(p.Y, p.X));
    }

    /// <summary>The angle is positive to the right.</summary>
    void Set(float angle)
    {
        wheelAngle = angle;
        Rect.Rotation = -angle;
    }

    protected override void EachFrame()
    {
        if (IsFree && MathF.Abs(wheelAngle) > 0.001f)
            Set(wheelAngle - Math.Clamp(wheelAngle, -releaseSpeed * Host.Time.UnscaledDelta, releaseSpeed * Host.Time.UnscaledDelta));
        steerNormalized = Math.Clamp(wheelAngle / (maxSteerAngle * 0.5f), -1, 1);
    }
}

/// <summary>An area around a steering wheel in which a finger can also grab the wheel.</summary>
public sealed class WheelArea : TouchControl
{
    public SteeringWheel wheel = null!;

    protected override bool CanBegin => wheel.IsFree;
    protected override void Begun(Vector2 position) => wheel.Grab(position, this);
    protected override void Dragged(Vector2 position, Vector2 movement) => wheel.Turn(position);
}
