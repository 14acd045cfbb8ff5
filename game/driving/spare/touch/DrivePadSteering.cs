using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// A touch pad that turns a widget. The forward half of the pad turns it in one direction when the finger moves right, up or down, and in
/// the other when it moves left. On the backward half it is the other way round.
/// </summary>
public sealed class DrivePadSteering : TouchControl
{
    const float MovementFactor = 0.5f;

    public RectTransform? driveArea, forwardDirectionTransform, backwardDirectionTransform, targetToRotate;
    public float degreesPerPixel = 0.5f;
    public bool invertDirection, requireStayInside = true, clampRotation = true;

    public float minAngle = -135, maxAngle = 135; // degrees

    protected override RectTransform Area => driveArea ?? Rect;
    protected override bool CanBegin => targetToRotate is not null;

    protected override void Dragged(Vector2 position, Vector2 movement)
    {
        if (requireStayInside && !Area.Contains(position))
        {
            LetGo();
            return;
        }
        if (forwardDirectionTransform?.Contains(position) == true)
            invertDirection = false;
        else if (backwardDirectionTransform?.Contains(position) == true)
            invertDirection = true;
        var step = MovementFactor * (movement.X * degreesPerPixel + MathF.Abs(movement.Y * degreesPerPixel));
        var angle = MathF.IEEERemainder(targetToRotate!.Rotation, 360) + (invertDirection ? -step : step);
        targetToRotate.Rotation = clampRotation ? Math.Clamp(angle, minAngle, maxAngle) : angle;
    }
}
