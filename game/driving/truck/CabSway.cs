using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Lets the cab nod and lean on its own springs, more than the frame below it does, which makes the truck feel heavy.</summary>
public sealed class CabSway : SceneComponent
{
    const float NodPerAcceleration = 0.3f; // degrees for each m/s² along the truck
    const float LeanPerAcceleration = 0.45f; // degrees for each m/s² across the truck
    const float MaxTilt = 3; // degrees
    const float Frequency = 7; // of the cab on its springs, in radians a second
    const float Damping = 0.45f; // with 1, the cab wouldn't swing at all

    /// <summary>The acceleration is smoothed over this time.</summary>
    const float SmoothSeconds = 0.08f;

    /// <summary>The point of the truck's frame around which the cab tilts.</summary>
    static readonly Vector3 pivot = new(0, 0.9f, 0.8f);

    public Body truck = null!;
    public Transform cab = null!;

    Vector3 lastVelocity;
    Vector2 smoothedTilt, tilt, angularVelocity;

    protected override void FixedStep()
    {
        var seconds = Host.Time.FixedDelta;
        var acceleration = (truck.Velocity - lastVelocity) / seconds;
        lastVelocity = truck.Velocity;
        var forward = Vector3.Transform(Vector3.UnitZ, truck.Rotation);
        var right = Vector3.Transform(Vector3.UnitX, truck.Rotation);
        var wantedTilt = new Vector2(
            -Vector3.Dot(acceleration, forward) * NodPerAcceleration,
            Vector3.Dot(acceleration, right) * LeanPerAcceleration);
        smoothedTilt += (Vector2.Clamp(wantedTilt, new(-MaxTilt), new(MaxTilt)) - smoothedTilt) * MathF.Min(1, seconds / SmoothSeconds);
        angularVelocity += ((smoothedTilt - tilt) * (Frequency * Frequency) - angularVelocity * (2 * Damping * Frequency)) * seconds;
        tilt += angularVelocity * seconds;
    }

    protected override void EachFrame()
    {
        var rotation = Rotations.Euler(tilt.X, 0, tilt.Y);
        cab.LocalRotation = rotation;
        cab.LocalPosition = pivot - Vector3.Transform(pivot, rotation);
    }
}
