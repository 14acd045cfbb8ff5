using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Pulls a heavy vehicle back onto its wheels after a hit has lifted it. Driving alone never tilts it far enough for this to act.
/// </summary>
public sealed class KeepsUpright : SceneComponent
{
    /// <summary>Sine of the tilt from which the vehicle is pulled back. This is 7 degrees.</summary>
    const float FreeTilt = 0.12f;

    /// <summary>The pull grows by this much, in rad/s², for each further unit of the sine.</summary>
    const float Pull = 25;

    /// <summary>Damping of the tumbling, per second: after one second, a twentieth of it is left.</summary>
    const float Damping = 3;

    /// <summary>Largest upward speed in m/s. Driving fast over a kerb reaches 0.4.</summary>
    const float FastestRise = 1.2f;

    public Body body = null!;

    protected override void FixedStep()
    {
        var velocity = body.Velocity;
        if (velocity.Y > FastestRise)
            body.Velocity = velocity with { Y = FastestRise };
        var up = Vector3.Transform(Vector3.UnitY, body.Rotation);
        var tilt = Vector3.Cross(up, Vector3.UnitY);
        var size = tilt.Length();
        if (size < FreeTilt)
            return;
        var seconds = Host.Time.FixedDelta;
        var turn = body.AngularVelocity;
        var tumbling = turn - up * Vector3.Dot(turn, up);
        body.AngularVelocity = turn + tilt * (Pull * (size - FreeTilt) / size * seconds) - tumbling * MathF.Min(1, Damping * seconds);
    }
}
