/*
 * Adds a small turn about each chosen axis in every frame, scaled by the frame's time; without
 * worldAxis or localAxis the object stays still.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Turns its object continuously, about the world's axes or its own.</summary>
public sealed class RotateTransform : SceneComponent
{
    /// <summary>Degrees a second.</summary>
    public float speed = 1;
    public bool worldAxis, localAxis, xAxis, yAxis, zAxis;

    protected override void EachFrame()
    {
        if (!worldAxis && !localAxis)
            return;
        if (xAxis)
            Turn(Vector3.UnitX);
        if (yAxis)
            Turn(Vector3.UnitY);
        if (zAxis)
            Turn(Vector3.UnitZ);
    }

    void Turn(Vector3 axis)
    {
        var turn = Quaternion.CreateFromAxisAngle(axis, Rotations.Radians(speed * Host.Time.Delta));
        // The factor on the right applies first, so a turn on the left is about the world's axes.
        // With both flags set, worldAxis wins.
        Transform.Rotation = worldAxis ? turn * Transform.Rotation : Transform.Rotation * turn;
    }
}
