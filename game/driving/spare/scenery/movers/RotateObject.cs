/*
 * Sets the rotation from the pointer's place in the window, so it doesn't build up over frames.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Turns its object as the pointer moves over the window.</summary>
public sealed class RotateObject : SceneComponent
{
    public float rotationSpeedX = 1, rotationSpeedY = 1;
    public bool clampRotation = true;

    public float minXRotation = -45, maxXRotation = 45, minYRotation = -45, maxYRotation = 45; // degrees

    protected override void EachFrame()
    {
        // Maps each window axis to -180 to 180 degrees: three quarters across gives 0.75 * 360 -
        // 180 = 90. The minimum of 1 prevents a division by zero.
        var at = Host.Input.Mouse.Position / Vector2.Max(VisibleWorld.Of(Host).WindowSize, Vector2.One) * 360 - new Vector2(180);
        var yaw = rotationSpeedY * at.X;
        var pitch = rotationSpeedX * at.Y;
        if (clampRotation)
        {
            yaw = Math.Clamp(yaw, minYRotation, maxYRotation);
            pitch = Math.Clamp(pitch, minXRotation, maxXRotation);
        }
        Transform.Rotation = Rotations.Euler(pitch, yaw, 0);
    }
}
